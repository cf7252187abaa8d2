import { expect, test } from "vitest";
import { Stage } from "../../testing/stage";

const HELP = { x: 550, y: 240, width: 820, height: 560 };

const IN_THE_MIDDLE = { x: 490, y: 160, width: 940, height: 590 };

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
