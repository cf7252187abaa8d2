import { expect, test, vi } from "vitest";
import type { PanelState } from "../../core/panel/panelView";
import type { DesktopWindow } from "../desktop/desktop";
import { StatePush } from "./statePush";

function target(isVisible: boolean) {
  const push = vi.fn();
  return { window: { isVisible, push } as unknown as DesktopWindow, push };
}

test("any number of changes in a turn are one push, and a hidden window gets none unless it has to be ready", async () => {
  const [panel, settings, help] = [target(false), target(false), target(true)];
  const push = new StatePush();
  const state = (query: string) => () => ({ query }) as PanelState;
  push.add<"panel">(panel.window, state("b30"), { whenHidden: true });
  push.add<"panel">(settings.window, state("settings"));
  push.add<"panel">(help.window, state("help"));

  push.schedule();
  push.schedule();
  expect(panel.push).not.toHaveBeenCalled();
  await new Promise(setImmediate);
  expect(panel.push.mock.calls).toEqual([[{ query: "b30" }]]);
  expect(settings.push).not.toHaveBeenCalled();
  expect(help.push).toHaveBeenCalledOnce();

  push.schedule();
  push.send();
  await new Promise(setImmediate);
  expect(panel.push).toHaveBeenCalledTimes(2);
});
