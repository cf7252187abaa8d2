import { expect, test, vi } from "vitest";
import { AppModel } from "../../app/appModel";
import { NO_FOCUS, runIntent } from "../bridge/dispatch";
import { panelIntents } from "./panelIntents";
import { panelKey } from "./panelKeys";

test("intents with wrong arguments change nothing", () => {
  const app = new AppModel();
  const panel = { hide: vi.fn() };
  const intents = panelIntents(app, panel);
  runIntent(intents, "setQuery", ["b30"]);
  const asked = app.search.focusRequest;
  for (const [name, ...args] of [
    ["setQuery"],
    ["setQuery", 30],
    ["switchMode", "orders"],
    ["switchMode", "toString"],
  ]) {
    expect(runIntent(intents, name, args)).toBe(true);
  }
  expect(app.search).toMatchObject({ query: "b30", mode: "items", focusRequest: asked });
  runIntent(intents, "switchMode", ["items"]);
  expect(app.search.focusRequest).toBe(asked + 1);
});

test("Escape hides the panel, but belongs to an open sheet", () => {
  const panel = { hide: vi.fn() };
  const press = { code: "Escape", key: "Escape", ctrl: false, alt: false, shift: false, meta: false, repeat: false };
  expect(panelKey(press, { ...NO_FOCUS, modal: true }, panel)).toBe(false);
  expect(panelKey({ ...press, shift: true }, NO_FOCUS, panel)).toBe(false);
  expect(panel.hide).not.toHaveBeenCalled();
  expect(panelKey(press, NO_FOCUS, panel)).toBe(true);
  expect(panel.hide).toHaveBeenCalledOnce();
});
