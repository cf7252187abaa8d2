import { expect, test, vi } from "vitest";
import type { AppModel } from "../../app/appModel";
import { paletteState } from "../../app/palette/paletteState";
import { catalogOf } from "../../core/catalog/catalog";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { testModel, testWindows } from "../../testing/people/models";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { item } from "../../testing/records/items";
import { connectionWith } from "../../testing/service/plandrel";
import { runIntent } from "../bridge/dispatch";
import { paletteIntents } from "./paletteIntents";

function pick(app: AppModel, id: string, windows = testWindows()): void {
  const intents = paletteIntents(app, windows);
  runIntent(intents, "paletteOpen", []);
  runIntent(intents, "paletteRun", [id]);
}

test.each([
  { id: "sel.copy", happens: "copies Plywood box" },
  { id: "sel.copyId", happens: "copies B30_WS" },
  { id: "sel.openZoho", happens: "opens https://inventory.zoho.com/app/700000001#/inventory/items/101" },
  { id: "sel.refresh", happens: "refreshes" },
  { id: "sync.mode", happens: "syncs" },
  { id: "app.pin", happens: "pins" },
  { id: "app.settings", happens: "opens Settings" },
  { id: "app.signIn", isSignedOut: true, happens: "opens Settings" },
  { id: "app.demo", isSignedOut: true, happens: "shows the demo" },
  { id: "help.open", happens: "opens Help" },
  { id: "help.tour", happens: "starts the tour" },
  { id: "help-topic:item-stock", happens: "opens Help at item-stock" },
  { id: "theme:preset:navy", happens: "wears Navy" },
])("$id $happens, closes the palette and is counted", async ({ id, isSignedOut, happens }) => {
  const asked: string[] = [];
  const platform = {
    copy: async (text: string) => void asked.push(`copies ${text}`),
    openURL: async (address: string) => void asked.push(`opens ${address}`),
  };
  const app = isSignedOut ? testModel() : signedInModel(signedInFiles(connectionWith()), { platform });
  app.catalog.replace(catalogOf([item({ id: "101", sku: "B30_WS", invoiceDescription: "Plywood box" })]));
  pick(app, id, testWindows(asked));
  await null;
  const happened = [
    ...asked,
    app.items.isRefreshing && "refreshes",
    app.items.isSyncing && "syncs",
    app.pin.panelPinned && "pins",
    app.connection.isDemo && "shows the demo",
    app.themes.shownTheme.name !== "Quorvel" && `wears ${app.themes.shownTheme.name}`,
  ];
  expect(happened.filter(Boolean)).toEqual([happens]);
  expect(app.palette).toMatchObject({ isOpen: false, usage: { [id]: { count: 1 } } });
});

test.each([
  { isDark: false, appearance: "dark" },
  { isDark: true, appearance: "light" },
])("the other scheme than the one in effect takes the place of a schedule: $appearance", ({ isDark, appearance }) => {
  const app = testModel();
  app.preferences.change({ appearance: "scheduled" });
  pick(app, "appearance.scheme", { ...testWindows(), isDark });
  expect(app.preferences.current.appearance).toBe(appearance);
});

test("a theme takes the place of a draft, unless that has changed since the row was drawn", () => {
  const app = testModel();
  app.themes.customize(null);
  pick(app, "theme:preset:navy");
  expect(app.themes.shownTheme.name).toBe("Navy");

  app.themes.customize(null);
  app.themes.edit(draft => ({ ...draft, name: "Mine" }));
  pick(app, "theme:preset:sage");
  expect([app.themes.shownTheme.name, app.palette.isOpen]).toEqual(["Mine", false]);
  expect(Object.keys(app.palette.usage)).toEqual(["theme:preset:navy"]);
});

test.each([
  { name: "paletteRun", args: ["theme"], isOpen: true },
  { name: "paletteRun", args: [""], isOpen: true },
  { name: "paletteRun", args: ["x".repeat(201)], isOpen: true },
  { name: "paletteRun", args: [7], isOpen: true },
  { name: "paletteRun", args: ["app.pin", "app.pin"], isOpen: true },
  { name: "paletteRun", args: ["app.pin"], isOpen: false },
  { name: "paletteClose", args: [true], isOpen: true },
  { name: "paletteOpen", args: [true], isOpen: false },
])("$name with $args changes nothing, open: $isOpen", ({ name, args, isOpen }) => {
  const app = testModel();
  if (isOpen) app.palette.open();
  runIntent(paletteIntents(app, testWindows()), name, args);
  expect([app.palette.isOpen, app.palette.usage, app.pin.panelPinned]).toEqual([isOpen, {}, false]);
});

test("a pick that can't be saved still runs, and is saved with the next", () => {
  const logged = vi.spyOn(console, "error").mockReturnValue();
  const files = memoryFiles();
  const app = testModel({ files });
  vi.spyOn(files, "replace").mockImplementationOnce(() => {
    throw new Error("The disk is full.");
  });
  pick(app, "app.pin");
  expect(app.pin.panelPinned).toBe(true);
  pick(app, "app.pin");
  const restarted = testModel({ files });
  restarted.palette.open();
  expect(paletteState(restarted, false)?.usage).toMatchObject({ "app.pin": { count: 2 } });
  logged.mockRestore();
});
