/*
 * Opens Help beside a pinned panel on a Stage that holds both windows, and checks where Help ends
 * up and whether the panel stays visible. The pin and the shortcut come before the panel gets its
 * bounds, and Help is requested last, because its place depends on where the panel is then.
 */
import { expect, test } from "vitest";
import { Stage } from "../../testing/computer/stage";

const HELP = { x: 550, y: 240, width: 820, height: 560 };

const IN_THE_MIDDLE = { x: 490, y: 160, width: 940, height: 590 };

// With the panel in the middle (490 to 1430), Help covers 330 pixels of its width at either side
// of the screen, and the right side, x = 1100, wins the tie because it is tried first. With the
// panel at the right (from 980), only x = 0 is free. With the panel at 0 to 500, Help at 550 is
// already clear and stays.
test.each([
  { help: "hidden", what: "a panel in the middle", panel: IN_THE_MIDDLE, x: 1100 },
  { help: "open", what: "a panel in the middle", panel: IN_THE_MIDDLE, x: 1100 },
  { help: "maximized", what: "a panel in the middle", panel: IN_THE_MIDDLE, x: 1100 },
  { help: "hidden", what: "a panel at the right", panel: { x: 980, y: 160, width: 940, height: 590 }, x: 0 },
  { help: "open", what: "a panel elsewhere", panel: { x: 0, y: 0, width: 500, height: 590 }, x: 550 },
])("beside $what that is pinned, Help that was $help is shown where it is seen best", ({ help, panel, x }) => {
  const stage = new Stage();
  stage.panel.send("showHelp");
  stage.help.setBounds(HELP);
  if (help === "maximized") stage.help.maximize();
  if (help === "hidden") stage.help.hide();

  stage.panel.send("togglePanelPin");
  stage.shortcuts.get("Alt+Space")?.();
  stage.panel.setBounds(panel);
  stage.panel.send("showHelp");
  expect([stage.help.normalBounds, stage.help.isMaximized]).toEqual([{ ...HELP, x }, false]);
});

test("a pinned panel makes way for Help when it fills the screen, and stays beside it with a box of its own", async () => {
  const stage = new Stage();
  stage.panel.send("togglePanelPin");
  stage.shortcuts.get("Alt+Space")?.();
  stage.panel.maximize();
  stage.panel.send("showHelp");
  // No position beside a maximized panel is free, so the panel is hidden instead of Help being
  // moved.
  expect([stage.panel.isVisible, stage.help.isVisible]).toEqual([false, true]);

  stage.panel.send("togglePanelPin");
  stage.shortcuts.get("Alt+Space")?.();
  stage.panel.setBounds(IN_THE_MIDDLE);
  stage.help.setBounds(HELP);
  stage.shell.secondStart(["com.quorvel.tessan://open?mode=suppliers&q=Smith"]);
  stage.chooseInTray("Quorvel Tessan Help");
  expect([stage.boxes.length, stage.panel.isVisible, stage.help.normalBounds.x]).toEqual([1, true, 1100]);
});
