/*
 * Makes the requests of the picture sheet as the page would, and checks both the replies and the
 * files that result. `pictured` prepares a quote with its pages and scripted dialogs. A test can
 * step in while a dialog is open, which is where a quote or contact may change unnoticed. The
 * replies carry the outcome as text, and null means that there is nothing to say.
 */
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { STALE_PICTURE_REP } from "../../core/quotePicture/picture";
import { blankPage, PICTURE_HEADERS } from "../../testing/computer/blankPage";
import { temporaryFolder } from "../../testing/computer/stage";
import { lineID, Quoting } from "../../testing/people/quoting";
import type { Desktop, DesktopWindow, SaveFileOptions } from "../desktop/desktop";
import { PictureFiles } from "./pictureFiles";
import { dragPage, pictureRequests } from "./pictureRequests";

/**
 * The reply to saving and copying once the contact on the picture is gone.
 */
const STALE = { text: STALE_PICTURE_REP, isProblem: true };

/**
 * Opens a quote picture of `count` pages. File dialogs return their suggestion, unless `whileAsked` returns something
 * else.
 */
async function pictured(count: number) {
  const at = await Quoting.forAnn("B30_WS");
  const folder = temporaryFolder();
  const whileAsked = vi.fn<() => string | null | undefined>();
  const answer = async (suggestion: string) => {
    // Undefined accepts the suggestion, while null has to get through as a cancelled dialog. That
    // is why the next line compares with undefined and doesn't use `??`.
    const other = whileAsked();
    return other === undefined ? suggestion : other;
  };
  const dialogs = {
    saveFile: (asked: SaveFileOptions) => answer(asked.suggestion),
    chooseFolder: () => answer(folder),
  };
  const desktop = { appFolder: folder, folder: () => folder, pictures: PICTURE_HEADERS, dialogs } as unknown as Desktop;
  // The pictures live in another folder than the saved files, so `saved` lists only what a request
  // wrote.
  const pictureFiles = new PictureFiles(temporaryFolder(), "Tessan", PICTURE_HEADERS);
  const surroundings = { app: at.app, desktop, pictureFiles };
  const panel = { dragFile: vi.fn() } as Partial<DesktopWindow> as DesktopWindow;
  const ask = pictureRequests(surroundings, open => open(panel));
  // The order matters: the first request makes the picture's data, and the second hands in the
  // pages drawn from it.
  await ask.quotePicture(null);
  await ask.quotePicturePages(Array(count).fill(blankPage()));
  return {
    ...{ at, ask, folder, panel, whileAsked, pictureFiles },
    drag: (index: number) => dragPage(surroundings, index, panel),
    // Shortens the start and the ten characters of the date to "…", so that the results don't
    // depend on the day: what remains is, for example, "… - 1 of 3.png".
    saved: () => readdirSync(folder).map(name => name.replace(/^Quorvel Quote - Ann Plain - [\d-]{10}/, "…")),
    removeContact: () => void at.app.payments.account.reset(),
  };
}

test("pages of a quote that changed meanwhile are refused, and so are unreadable ones", async () => {
  const { at, ask, pictureFiles } = await pictured(1);
  const earlier = pictureFiles.current;
  expect(await ask.quotePicture("legal")).toMatchObject({ paper: "legal", logo: null });
  // An unknown paper size leaves the one chosen before in place.
  expect(await ask.quotePicture("tabloid")).toMatchObject({ paper: "legal" });
  expect(await ask.quotePicturePages([blankPage(1239)])).toEqual({
    error: "The quote picture could not be created. The quote picture could not be read.",
  });
  // Not awaited yet, so that the quantity changes while the pages are still being processed.
  const accepting = ask.quotePicturePages([blankPage()]);
  at.send.setQuantity(lineID("B30_WS"), "2");
  expect(await accepting).toEqual({
    error: "The quote changed while its picture was being made. Create the picture again.",
  });
  expect(pictureFiles.current).toBe(earlier);
});

test("three pages saved where one name is taken all get the same number, and replace nothing", async () => {
  const { ask, folder, saved, pictureFiles } = await pictured(3);
  // Index 1 is the page "2 of 3", so the name that is taken belongs to the middle page.
  const taken = join(folder, pictureFiles.page(1)?.name ?? "");
  writeFileSync(taken, "Somebody's");
  expect(await ask.savePicture()).toEqual({ text: "Saved 3 pages", isProblem: false });
  // One taken name gives all three pages the number 2. The fourth file is the one that was there
  // before.
  expect(saved()).toEqual(["… - 1 of 3 (2).png", "… - 2 of 3 (2).png", "… - 2 of 3.png", "… - 3 of 3 (2).png"]);
  expect(readFileSync(taken, "utf8")).toBe("Somebody's");
});

test.each([
  { request: "savePicture", says: "Quote picture saved", file: "….png", fails: "Could not save the quote picture. " },
  { request: "savePicturePdf", says: "PDF saved", file: "….pdf", fails: "Could not save the quote picture's PDF. " },
] as const)("$request is cancelled, fails, and saves once for two presses", async ({ request, says, file, fails }) => {
  const { ask, folder, saved, whileAsked } = await pictured(1);
  // The first dialog is cancelled. The second returns a path in a folder that doesn't exist, so
  // writing fails. Later dialogs accept the suggestion.
  whileAsked.mockReturnValueOnce(null).mockReturnValueOnce(join(folder, "gone", "quote"));
  expect(await ask[request]()).toBeNull();
  expect(await ask[request]()).toEqual({ text: expect.stringContaining(fails), isProblem: true });
  // The second press comes while the first is still busy. It gets null and writes no second file.
  expect(await Promise.all([ask[request](), ask[request]()])).toEqual([{ text: says, isProblem: false }, null]);
  expect(saved()).toEqual([file]);
});

test.each(["savePicture", "savePicturePdf"] as const)(
  "a contact that goes under the dialog of %s lets nothing out any more",
  async request => {
    const { ask, saved, whileAsked, removeContact, drag, panel } = await pictured(2);
    // The contact goes while the first dialog is open. `removeContact` returns undefined, so the
    // dialog still yields a file, and yet nothing may be written.
    whileAsked.mockImplementation(removeContact);
    expect([await ask[request](), await ask[request](), await ask.copyPicture(0)]).toEqual([STALE, STALE, STALE]);
    await drag(0);
    // The second request is refused before it opens a dialog.
    expect(whileAsked).toHaveBeenCalledOnce();
    expect(panel.dragFile).not.toHaveBeenCalled();
    expect(saved()).toEqual([]);
  },
);

test("a page is called copied only once it is on the clipboard", async () => {
  const { at, ask, pictureFiles } = await pictured(2);
  const copyImage = vi.spyOn(at.app.options.platform, "copyImage");
  expect(await ask.copyPicture(1)).toEqual({ text: "Page 2 copied. Paste it into a message.", isProblem: false });
  // With two pages, index 2 is past the end and gives null. The toast is read before that request
  // is made.
  expect([at.toast, await ask.copyPicture(2)]).toEqual(["Page 2 copied", null]);
  expect(copyImage.mock.lastCall?.[0]).toBe(pictureFiles.page(1)?.data);
  // From here on the clipboard refuses, and the reply has to be a problem instead of "copied".
  copyImage.mockRejectedValue(new Error("Held."));
  expect(await ask.copyPicture(0)).toEqual({ text: "Pictures cannot be copied here.", isProblem: true });
});
