import { expect, test } from "vitest";
import { Stage } from "../../testing/stage";

const HELP = { x: 550, y: 240, width: 820, height: 560 };

test.each([
  { what: "a panel in the middle", panel: { x: 490, y: 160, width: 940, height: 590 }, x: 1100 },
  { what: "a panel at the right", panel: { x: 980, y: 160, width: 940, height: 590 }, x: 0 },
  { what: "a panel elsewhere", panel: { x: 0, y: 0, width: 500, height: 590 }, x: 550 },
])("beside $what that is pinned, Help opens where it is seen best", ({ panel, x }) => {
  const stage = new Stage();
  stage.panel.send("showHelp");
  stage.help.setBounds(HELP);
  stage.help.hide();

  stage.panel.send("togglePanelPin");
  stage.shortcuts.get("Alt+Space")?.();
  stage.panel.setBounds(panel);
  stage.panel.send("showHelp");
  expect(stage.help.normalBounds).toEqual({ ...HELP, x });
});
