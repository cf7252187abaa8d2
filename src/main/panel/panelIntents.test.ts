import { expect, test, vi } from "vitest";
import { AppModel } from "../../app/appModel";
import { runIntent } from "../bridge/dispatch";
import { panelIntents } from "./panelIntents";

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
