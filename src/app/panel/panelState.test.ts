import { expect, test } from "vitest";
import { testModel } from "../../testing/models";
import { panelState } from "./panelState";

test.each([
  { mode: "items", pane: "items", keys: ["↑↓", "←→"], right: "Tessan · Zoho Inventory" },
  { mode: "customers", pane: "customers", keys: ["↑↓", "←→", "Enter"], right: "Tessan · Zoho Inventory" },
  { mode: "invoices", pane: "documents", keys: ["↑↓", "←→", "Enter"], right: "Tessan · Zoho Books" },
  { mode: "packages", pane: "documents", keys: ["↑↓", "←→", "Enter"], right: "Tessan · Zoho Inventory" },
] as const)("$mode has one pane, once there is something to search", ({ mode, pane, keys, right }) => {
  const app = testModel();
  const state = () => panelState(app, "1.0.0", null);
  const panes = () => (["welcome", "items", "customers", "documents"] as const).filter(name => state()[name]);
  app.search.switchMode(mode);
  expect(panes()).toEqual(["welcome"]);
  app.connection.useDemo();
  app.search.switchMode(mode);
  expect(panes()).toEqual([pane]);
  expect(state().footer).toMatchObject({ hints: keys.map(key => ({ keys: key })), right });
});
