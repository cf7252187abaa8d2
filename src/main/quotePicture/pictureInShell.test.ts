/*
 * Follows a quote picture through the whole shell: which keys and links act while its sheet is
 * open, whose window the save dialog belongs to, and what becomes of a dragged page.
 * `withPictureOfDemo` brings each test to the same point, with one item on the demo quote and one
 * page stored. The page never reports a focus here, so the app has to know by itself that the
 * sheet is open.
 */
import { existsSync, readdirSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { PHOTO_INDEX_FILE } from "../../app/catalog/photoLibrary";
import { FileStorage } from "../../app/storage/persistence";
import { blankPage, PICTURE_HEADERS } from "../../testing/computer/blankPage";
import { Stage, temporaryFolder } from "../../testing/computer/stage";
import type { Dialogs } from "../desktop/desktop";
import { nodeFiles } from "../storage/nodeFiles";

async function withPictureOfDemo() {
  // The pictures get a temporary folder of their own, so `kept` lists nothing but what they leave
  // there.
  const [dataFolder, temporary] = [temporaryFolder(), temporaryFolder()];
  const storage = new FileStorage(dataFolder, nodeFiles);
  storage.write("preferences-v1.json", { tourCompleted: true });
  storage.write(PHOTO_INDEX_FILE, { fetchedAt: Date.now(), photos: {} }); // Keeps the test from contacting the real shop.
  const dialogs = { ask: vi.fn<Dialogs["ask"]>(async () => 0), saveFile: vi.fn<Dialogs["saveFile"]>() };
  const desktop = { folder: () => temporary, pictures: PICTURE_HEADERS, dialogs: dialogs as unknown as Dialogs };
  const stage = new Stage({ dataFolder, desktop });
  const { panel } = stage;
  for (const intent of ["tryDemo", "addSelectedToQuote", "toggleQuoteComposer"] as const) panel.send(intent);
  panel.send("setSheet", "prospectName", "Maria");
  // Opens the picture with its shortcut. The two requests below then follow in the page's order:
  // first the data to draw, then the drawn page.
  panel.press("KeyP", { key: "p", ctrl: true, alt: true });
  await panel.events.request("quotePicture", []);
  await panel.events.request("quotePicturePages", [[blankPage()]]);
  return { stage, panel, dialogs, kept: () => readdirSync(temporary) };
}

test("no key and no link acts under the sheet, also before the page has said that it is open", async () => {
  const { stage, panel, dialogs } = await withPictureOfDemo();
  // Each of these would do something without the sheet: empty the quote, switch the mode, open the
  // palette. The link asks for another mode as well.
  panel.press("Backspace", { ctrl: true, shift: true });
  for (const code of ["Digit2", "KeyK"]) panel.pressWithCtrl(code);
  stage.shell.secondStart(["com.quorvel.tessan://open?mode=customers&q=Ann"]);
  expect(await panel.state()).toMatchObject({ pictureRequest: 1, palette: null, quote: { lines: [{}] } });
  expect(dialogs.ask).toHaveBeenCalledOnce();
});

test("the save dialog is the panel's, which stays up until it is answered", async () => {
  const { stage, panel, dialogs } = await withPictureOfDemo();
  // Runs while the dialog is open. The panel loses the focus and the tray is used, and neither may
  // hide it. Null then stands for a cancelled dialog.
  dialogs.saveFile.mockImplementation(async () => {
    stage.focus(null);
    stage.chooseInTray("Settings…");
    return null;
  });
  await panel.events.request("savePicture", []);
  expect([panel.isVisible, dialogs.saveFile.mock.lastCall?.[1] === panel]).toEqual([true, true]);
  // Once the dialog is answered, the panel can be hidden again.
  panel.send("hideSearch");
  expect(panel.isVisible).toBe(false);
});

// Five ways for a picture to end. None of them may delete a file that another program may still
// have to read.
test.each<[string, (stage: Stage) => void]>([
  ["the sheet is closed", ({ panel }) => panel.send("closePicture")],
  ["the page is loaded again", ({ panel }) => panel.events.loaded()],
  ["the records are others", ({ panel }) => panel.send("tryDemo")],
  ["the app quits", ({ shell }) => shell.ended()],
  ["Windows signs the person out", ({ shell }) => shell.sessionEnding()],
])(
  "a page can be dragged until %s, which frees the keys, and its file stays for the program that it was dropped on",
  async (_, end) => {
    const { stage, panel, kept } = await withPictureOfDemo();
    panel.events.message({ kind: "drag", page: 0 });
    // Polls, because the drag doesn't have to have started when `message` returns.
    await expect.poll(() => panel.dragged.map(existsSync)).toEqual([true]);
    end(stage);
    panel.pressWithCtrl("Digit2");
    // The dragged page's folder is still there, as `keepForDrag` took it out of the folders that
    // are cleared. Ctrl+2 switches the mode again, which it doesn't do under an open sheet.
    expect([kept().length, (await panel.state()).searchMode]).toEqual([1, "customers"]);
  },
);
