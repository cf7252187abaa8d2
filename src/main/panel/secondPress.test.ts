/*
 * Plays one sequence of keys and page messages against a `Stage`: Enter in the palette, an arrow
 * key, then Enter again.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { Stage } from "../../testing/computer/stage";

// The second Enter comes 150 + 150 = 300 ms or 150 + 300 = 450 ms after the first, so one case
// lies within the 400 ms of `DOUBLE_PRESS` and one beyond.
test.each([150, 300])(
  "Enter %i ms after an arrow key copies what that has led to, right after the palette",
  async pause => {
    vi.useFakeTimers({ toFake: ["performance"] });
    onTestFinished(() => void vi.useRealTimers());
    const { panel } = new Stage();
    panel.send("tryDemo");
    panel.send("switchMode", "customers");
    panel.pressWithCtrl("KeyK");
    panel.events.message({ kind: "field", report: { modal: true } });
    panel.press("Enter"); // The page runs the selected command.
    panel.send("paletteClose");
    panel.events.message({ kind: "field", report: { modal: false, search: true, editing: true, textEmpty: true } });
    vi.advanceTimersByTime(150);
    // Any key but Enter or a modifier clears `lastEnterInSheet`, so the next Enter counts as a new
    // one.
    panel.press("ArrowDown");
    vi.advanceTimersByTime(pause);
    panel.press("Enter");
    await panel.state();
    expect((await panel.state()).footer.toast).toMatch(/^Customer details/); // Says that copying failed, because this test has no clipboard.
  },
);
