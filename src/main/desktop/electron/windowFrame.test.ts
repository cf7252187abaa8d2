import { expect, test } from "vitest";
import { FileStorage } from "../../../app/storage/persistence";
import { memoryFiles } from "../../../testing/computer/memoryFiles";
import { ScaledWindow } from "../../../testing/electron/module/scaledWindow";
import { PanelFrame } from "../../panel/panelFrame";
import { WindowFrame } from "./windowFrame";

const SIZE = { width: 940, height: 590 };

test.each([1, 1.25, 1.5, 1.75, 2.25])(
  "on screens at %d a window stays as large as the person made it, wherever and however often it opens",
  scale => {
    const storage = new FileStorage("", memoryFiles());
    let area = { x: 0, y: 0, width: 1536, height: 824 };
    let native = new ScaledWindow(() => 1);
    let panel = started();

    function started(): PanelFrame {
      native = new ScaledWindow(x => (x < 1536 ? scale : 1.5));
      native.setBounds(SIZE);
      const frame = new WindowFrame(native, SIZE);
      const window = {
        isVisible: false,
        isMaximized: false,
        get normalBounds() {
          return frame.bounds;
        },
        setBounds: (bounds: typeof frame.bounds) => {
          frame.bounds = bounds;
        },
        maximize: () => {},
        restore: () => {},
      };
      return new PanelFrame({ workAreaAtPointer: () => area }, window, storage);
    }

    for (const size of [SIZE, { width: 1003, height: 657 }]) {
      panel.place();
      native.setBounds(size);
      panel.save();
      for (let opening = 1; opening <= 400; opening += 1) {
        if (opening % 50 === 0) panel = started();
        area = { ...area, x: opening % 7 === 0 ? 1536 : 0 };
        panel.place();
        native.drag(area.x + (opening % 91), opening % 53);
        panel.save();
      }
      const { width, height } = native.getNormalBounds();
      expect(Math.max(width - size.width, height - size.height)).toBeLessThanOrEqual(4);
      expect(Math.min(width - size.width, height - size.height)).toBeGreaterThanOrEqual(0);
    }
  },
);
