import { expect, test } from "vitest";
import { Stage } from "../../testing/computer/stage";

const isOpen = async ({ panel }: Stage) => (await panel.state()).palette !== null;

/** Opens the command palette and reports that the page has drawn it. */
function withPalette(stage = new Stage()): Stage {
  stage.panel.pressWithCtrl("KeyK");
  stage.panel.events.message({ kind: "field", report: { modal: true } });
  return stage;
}

test("Ctrl+K closes the palette until it is drawn, and is then the page's", async () => {
  const stage = new Stage();
  stage.panel.pressWithCtrl("KeyK");
  stage.panel.pressWithCtrl("KeyK");
  expect(await isOpen(stage)).toBe(false);
  expect(withPalette(stage).panel.pressWithCtrl("KeyK")).toBe(false);
  expect(await isOpen(stage)).toBe(true);
});

test("keys that are quicker than the page are left to it", () => {
  const { panel } = new Stage();
  panel.pressWithCtrl("KeyK");
  expect([panel.press("ArrowDown"), panel.press("Enter"), panel.press("Escape")]).toEqual([false, false, false]);
});

test("unlike a sheet it doesn't keep the panel up, and goes with it, whatever the page still reports", async () => {
  const stage = withPalette();
  stage.panel.isSlow = true;
  stage.focus(null);
  stage.panel.events.message({ kind: "field", report: { modal: true } });
  expect([stage.panel.isVisible, await isOpen(stage)]).toEqual([false, false]);
  stage.chooseInTray("Take the tour");
  expect([stage.panel.isVisible, stage.boxes]).toEqual([true, []]);
});

test("a link searches nothing under it, even before it is drawn", async () => {
  const { shell, panel, boxes } = new Stage();
  panel.send("togglePanelPin");
  panel.send("setQuery", "W30");
  panel.pressWithCtrl("KeyK");
  shell.secondStart(["com.quorvel.tessan://open?mode=items&q=B30"]);
  expect(boxes).toMatchObject([{ message: "Tessan didn't search for “B30”" }]);
  expect(await panel.state()).toMatchObject({ query: "W30", palette: expect.anything() });
});

test("it doesn't open under a warning", async () => {
  const stage = new Stage();
  stage.shell.secondStart(["com.quorvel.tessan://open?mode=items&q="]);
  stage.chooseInTray("Command palette…");
  expect(await isOpen(stage)).toBe(false);
});

test.each(["settings", "help"] as const)("Ctrl+K in %s brings up the panel with it, once", async kind => {
  const stage = new Stage();
  stage.panel.send(kind === "help" ? "showHelp" : "showSettings");
  expect(stage[kind].press("KeyK", { ctrl: true, repeat: true })).toBe(true);
  expect(stage.panel.isVisible).toBe(false);
  stage[kind].pressWithCtrl("KeyK");
  expect([stage.panel.isFocused, await isOpen(stage)]).toEqual([true, true]);
});
