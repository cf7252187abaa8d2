/*
 * Checks where the panel opens after it was left maximized, on another screen or dragged. A real
 * file in a temporary folder holds the saved position, and a staged window stands in for the
 * desktop's. The helper joins both to a PanelFrame and keeps its order of calls: place before
 * showing, hide before saving.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { FileStorage } from "../../app/storage/persistence";
import { StageWindow, temporaryFolder } from "../../testing/computer/stage";
import type { Rectangle, WindowEvents } from "../desktop/desktop";
import { nodeFiles } from "../storage/nodeFiles";
import { PanelFrame } from "./panelFrame";

const LEFT = { x: 0, y: 0, width: 1920, height: 1040 };
const RIGHT = { ...LEFT, x: 1920 };
const PLACE = { x: 20, y: 30, width: 800, height: 500 };
/**
 * In x this is the middle of RIGHT: 1920 + (1920 - 800) / 2 = 2480. In y it is above the middle,
 * which would be 270.
 */
const CENTRED = { x: 2480, y: 205, width: 800, height: 500 };

/** Panel with a saved position, on a computer with two screens. */
function leftPanel(maximized: boolean) {
  const folder = temporaryFolder();
  const file = join(folder, "panel-frame.json");
  // Must be written before the PanelFrame is made, because its constructor takes over the saved
  // position.
  writeFileSync(file, JSON.stringify({ frame: PLACE, maximized }));
  let focused: unknown = null;
  const window = new StageWindow(
    {
      focus: next => {
        focused = next;
      },
      hasFocus: asked => asked === focused,
    },
    {} as WindowEvents,
  );
  let area: Rectangle = LEFT;
  const frame = new PanelFrame({ workAreaAtPointer: () => area }, window, new FileStorage(folder, nodeFiles));
  const open = (on: Rectangle) => {
    area = on;
    frame.place();
    window.show();
    return { isMaximized: window.isMaximized, at: window.normalBounds };
  };
  const hide = () => {
    window.hide();
    frame.save();
  };
  const bringUp = (on: Rectangle) => {
    area = on;
    frame.placeQuietly();
    window.showWithoutFocus();
    return { isMaximized: window.isMaximized, at: window.normalBounds, hasKeyboard: window.isFocused };
  };
  return { window, open, hide, bringUp };
}

// Without `wasOpen` only the file says "maximized", so the window comes up in its normal size.
// With it, the window itself is maximized and isn't moved, even if the pointer is on RIGHT.
test.each([
  { what: "on another screen", maximized: false, on: RIGHT, at: CENTRED },
  { what: "maximized, before a restart", maximized: true, on: LEFT, at: PLACE },
  { what: "maximized", wasOpen: true, maximized: true, on: LEFT, at: PLACE, isMaximized: true },
  { what: "maximized, on another screen", wasOpen: true, maximized: true, on: RIGHT, at: PLACE, isMaximized: true },
])("a panel left $what comes up without the keyboard, and opens next as it was left", ({ maximized, on, ...row }) => {
  const panel = leftPanel(maximized);
  if (row.wasOpen) {
    panel.open(LEFT);
    panel.hide();
  }
  expect(panel.bringUp(on)).toEqual({ at: row.at, isMaximized: row.isMaximized ?? false, hasKeyboard: false });
  // Saving finds the window exactly where it came up, so the user's earlier choice stays.
  panel.hide();
  expect(panel.open(LEFT)).toEqual({ at: PLACE, isMaximized: maximized });
});

test("a panel that came up by itself stays where it is dragged then", () => {
  const panel = leftPanel(true);
  panel.bringUp(LEFT);
  const dragged = { ...PLACE, x: 300 };
  // The window now differs from where it came up, so hiding saves x 300 and replaces the saved
  // "maximized".
  panel.window.setBounds(dragged);
  panel.hide();
  expect(panel.open(LEFT)).toEqual({ at: dragged, isMaximized: false });
});
