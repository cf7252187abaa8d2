/*
 * These tests drive a StatePush with fake windows, whose push is a mock that records what each
 * window is sent. They check when a state goes out, which windows are passed over, and when the
 * theme travels with the state. Sends run either at once through send and sendAll, or in a later
 * turn through schedule, which the first test has to wait for.
 */
import { expect, test, vi } from "vitest";
import type { ThemeStyle } from "../../core/appearance/themeStyle";
import type { PanelState } from "../../core/panel/panelView";
import type { DesktopWindow } from "../desktop/desktop";
import { StatePush } from "./statePush";

const style = (css: string) => ({ css }) as ThemeStyle;
/**
 * The theme is compared by identity, so the tests reuse these two objects. A fresh object with the
 * same css would count as a new theme.
 */
const [plain, walnut] = [style("plain"), style("walnut")];

function target(isVisible: boolean) {
  const window = { isVisible, push: vi.fn() };
  return { window: window as typeof window & DesktopWindow, push: window.push };
}

const state = (query: string) => () => ({ query }) as PanelState;

test("any number of changes in a turn are one push, and a hidden window gets only its first unless it has to be ready", async () => {
  const [panel, settings, help] = [target(false), target(false), target(true)];
  const push = new StatePush(() => ({ theme: plain, themeID: "preset:plain" }));
  push.add<"panel">(panel.window, state("b30"), { whenHidden: true });
  push.add<"panel">(settings.window, state("settings"));
  push.add<"panel">(help.window, state("help"));

  push.schedule();
  push.schedule();
  expect(panel.push).not.toHaveBeenCalled();
  // This immediate is queued after the one from schedule, so the push has run by the time the wait
  // ends.
  await new Promise(setImmediate);
  expect(panel.push.mock.calls).toEqual([[{ query: "b30", theme: plain, themeID: "preset:plain" }]]);
  expect(settings.push).toHaveBeenCalledOnce();
  expect(help.push).toHaveBeenCalledOnce();

  push.schedule();
  // Sending now also clears the scheduled immediate, so the panel's count goes from 1 to 2, not 3.
  push.send();
  await new Promise(setImmediate);
  expect(panel.push).toHaveBeenCalledTimes(2);

  expect(settings.push).toHaveBeenCalledOnce();
  push.send(settings.window);
  expect(settings.push).toHaveBeenCalledTimes(2);
});

test("a page is sent its style when that is new to it", () => {
  const [panel, settings] = [target(true), target(true)];
  let worn = { theme: plain, themeID: "preset:plain" };
  const push = new StatePush(() => worn);
  push.add<"panel">(panel.window, state("b30"));
  push.add<"panel">(settings.window, state(""));
  const styles = ({ push: { mock } }: typeof panel) => mock.calls.map(([pushed]) => pushed.theme);

  push.send();
  push.send();
  // The hidden window misses the change to walnut and keeps plain as its last theme. Its next push
  // therefore carries walnut, while the panel, which already has it, gets only the ID.
  settings.window.isVisible = false;
  worn = { theme: walnut, themeID: "preset:walnut" };
  push.send();
  settings.window.isVisible = true;
  push.send();
  push.sendAll();
  expect(styles(panel)).toEqual([plain, undefined, walnut, undefined, walnut]);
  expect(styles(settings)).toEqual([plain, undefined, walnut, walnut]);
  expect(panel.push).toHaveBeenLastCalledWith({ query: "b30", theme: walnut, themeID: "preset:walnut" });
});

test("a state that can't be built holds up no other window, and its own gets the style with the next one", () => {
  const log = vi.spyOn(console, "error").mockReturnValue();
  const [panel, help] = [target(true), target(true)];
  const push = new StatePush(() => ({ theme: plain, themeID: "preset:plain" }));
  // Only the first call throws. The theme isn't recorded as sent then, so the second push still
  // includes it.
  const fragile = vi.fn(state("b30")).mockImplementationOnce(() => {
    throw new RangeError("Invalid time value");
  });
  push.add<"panel">(panel.window, fragile);
  push.add<"panel">(help.window, state("help"));
  push.send();
  expect(help.push).toHaveBeenCalledOnce();
  expect(log).toHaveBeenCalledOnce();
  push.send();
  expect(panel.push.mock.calls).toEqual([[{ query: "b30", theme: plain, themeID: "preset:plain" }]]);
});
