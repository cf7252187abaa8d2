/*
 * Runs the welcome tour through a simulated app: keys, buttons, the tray and restarts with the
 * same data folder. Most tests press keys or send intents to the panel, then read the index of the
 * card from its state. An index of null means that no tour is shown, so leaving the tour can be
 * told from the first card, 0.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { Stage } from "../../testing/computer/stage";
import { NO_FOCUS } from "../bridge/dispatch";

const card = async ({ panel }: Stage) => (await panel.state()).tour?.index ?? null;

test("the first start shows the tour, even one that would stay in the tray, until it was left once", async () => {
  // With these options the app starts hidden in the tray, as the third start below shows. Only the
  // tour brings up the panel.
  const start = { args: ["--login"], isSignedIn: true };
  const first = new Stage({ ...start, needsTour: true });
  expect([first.panel.isVisible, await card(first)]).toEqual([true, 0]);

  // The first start ended without leaving the tour, so the tour is due again. Here Escape leaves
  // it but keeps the panel open.
  const second = new Stage({ ...start, dataFolder: first.dataFolder });
  const { focusRequest } = await second.panel.state();
  second.panel.press("Escape");
  expect(second.panel.isVisible).toBe(true);
  // Leaving the tour asks for the focus exactly once more.
  expect(await second.panel.state()).toMatchObject({ tour: null, focusRequest: focusRequest + 1 });

  const third = new Stage({ ...start, dataFolder: first.dataFolder });
  expect([third.panel.isVisible, await card(third)]).toEqual([false, null]);
});

test("damaged settings don't make anybody new here", async () => {
  const { dataFolder } = new Stage();
  // A lone brace isn't valid JSON, so the settings exist but can't be read.
  writeFileSync(join(dataFolder, "preferences-v1.json"), "{");
  vi.spyOn(console, "error").mockReturnValue();
  // Starts twice, because the first start may replace the damaged settings. Neither start may take
  // the person for a new one.
  for (const _ of ["the damaged ones", "the new ones"])
    expect(await card(new Stage({ dataFolder, needsTour: true }))).toBeNull();
});

test("keys walk it, and all others without Ctrl do nothing", async () => {
  const stage = new Stage({ needsTour: true });
  // Each row continues from the card of the row before. A held ArrowRight or Enter doesn't move
  // on, so nobody skips cards by accident, but a held ArrowLeft goes back.
  for (const [code, held, index] of [
    ["ArrowLeft", {}, 0],
    ["ArrowRight", {}, 1],
    ["ArrowRight", { repeat: true }, 1],
    ["NumpadEnter", {}, 2],
    ["Enter", { repeat: true }, 2],
    ["Enter", { shift: true }, 2],
    ["KeyB", {}, 2],
    ["KeyK", { ctrl: true }, 2],
    ["ArrowLeft", { repeat: true }, 1],
  ] as const) {
    // `press` returns true for ignored keys as well, which keeps them from the page.
    expect([code, stage.panel.press(code, held), await card(stage)]).toEqual([code, true, index]);
  }
  expect((await stage.panel.state()).palette).toBeNull();
  stage.panel.pressWithCtrl("KeyH");
  expect(stage.help.isFocused).toBe(true);
});

test("its buttons are reached and pressed by keys, and Enter alone does what the filled one says", async () => {
  const stage = new Stage({ needsTour: true });
  const { panel } = stage;
  // False leaves the key to the page, which moves the focus between the tour's buttons.
  expect([panel.press("Tab"), panel.press("Tab", { shift: true })]).toEqual([false, false]);
  // Reports that a button has the focus. Enter then goes to the page to press that button, but its
  // repeats are swallowed.
  panel.events.message({ kind: "field", report: { ...NO_FOCUS, control: true } });
  expect([panel.press("Enter"), panel.press("Enter", { repeat: true }), await card(stage)]).toEqual([false, true, 0]);

  panel.events.message({ kind: "field", report: NO_FOCUS });
  // Six presses lead from card 0 to card 6, the last one. The seventh ends the tour and opens the
  // settings, because nothing can be searched yet.
  for (let place = 1; place <= 6; place += 1) panel.press("Enter");
  expect(await card(stage)).toBe(6);
  panel.press("Enter");
  expect([await card(stage), stage.settings.isFocused]).toEqual([null, true]);
});

// Fractions, numbers that aren't finite and text leave the card as it is. -9 stops at the first
// card, and 9 goes past the last one, which ends the tour.
test.each([
  { offset: 0.5, index: 1 },
  { offset: Number.NaN, index: 1 },
  { offset: Number.POSITIVE_INFINITY, index: 1 },
  { offset: "1", index: 1 },
  { offset: -9, index: 0 },
  { offset: 9, index: null },
])("moved by $offset from the second card it shows $index", async ({ offset, index }) => {
  const stage = new Stage({ needsTour: true });
  stage.panel.send("moveTour", 1);
  stage.panel.send("moveTour", offset);
  expect(await card(stage)).toBe(index);
});

test("its last buttons end it and lead on, while there is nothing to search", async () => {
  const stage = new Stage({ needsTour: true });
  expect((await stage.panel.state()).tour?.offersSetup).toBe(true);
  stage.panel.send("tourConnect");
  // The tour is over by now, so a late move must not bring it back.
  stage.panel.send("moveTour", 1);
  expect([await card(stage), stage.settings.isFocused]).toEqual([null, true]);

  stage.chooseInTray("Take the tour");
  stage.panel.send("tourTryDemo");
  expect(await stage.panel.state()).toMatchObject({ tour: null, query: "B30" });
  stage.chooseInTray("Take the tour");
  // The demo gives the app something to search, so the tour no longer offers the setup.
  expect((await stage.panel.state()).tour?.offersSetup).toBe(false);
});

test("taken again it puts Help and the palette away, holds the filters, and names the person's own keys", async () => {
  const stage = new Stage();
  const { panel } = stage;
  // Opens what the tour must put away or cover, with the demo as data to search.
  for (const intent of ["tryDemo", "togglePanelPin", "showSettings", "showHelp", "paletteOpen"] as const)
    panel.send(intent);
  stage.help.send("startTour");
  expect([stage.help.isVisible, panel.isFocused, panel.pressWithCtrl("BracketRight")]).toEqual([false, true, true]);
  // Sent as an intent, this gets past the key layers, yet the category must still be "all" at the
  // end.
  panel.send("cycleSearchFilter", false, 1);
  panel.send("moveTour", 1);
  // Changes the shortcut while the card that names it is shown, so the text must follow at once.
  stage.settings.send("setShortcut", "commandShiftSpace");
  expect(await panel.state()).toMatchObject({
    palette: null,
    items: { category: "all" },
    tour: { step: { message: expect.stringContaining("Press Ctrl+Shift+Space in any app") } },
  });
});
