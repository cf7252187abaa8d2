/*
 * Checks the whole state that the panel draws, for models in different situations: not connected,
 * in the demo, signed in to an office whose service refuses requests, and with files that can't be
 * written. `panelState` is called again after each change, since an earlier result doesn't follow
 * the model. Tests that depend on the service poll until its answers have arrived.
 */
import { expect, test, vi } from "vitest";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { demoModel, testModel } from "../../testing/people/models";
import { officeModelAt } from "../../testing/people/office";
import { MemoryService } from "../../testing/service/memoryService";
import { INSUFFICIENT_SCOPE } from "../../testing/service/routes";
import { ZOHO, ZohoRecords } from "../../testing/service/zoho/zoho";
import { composing, panelShowing } from "../../testing/states/panelStates";
import { settingsState } from "../settings/settingsState";
import { panelState } from "./panelState";

const ACCOUNT = "GET /api/tessan/account";

test.each([
  { mode: "items", pane: "items", keys: ["↑↓", "Alt+Enter", "Ctrl+0", "←→"], right: "Tessan · Zoho Inventory" },
  {
    mode: "customers",
    pane: "customers",
    keys: ["↑↓", "Alt+Enter", "Enter", "Ctrl+0", "←→"],
    right: "Tessan · Zoho Inventory",
  },
  { mode: "invoices", pane: "documents", keys: ["↑↓", "Enter", "←→"], right: "Tessan · Zoho Books" },
  { mode: "packages", pane: "documents", keys: ["↑↓", "Enter", "←→"], right: "Tessan · Zoho Inventory" },
] as const)("$mode has one pane, once there is something to search", ({ mode, pane, keys, right }) => {
  const app = testModel();
  const state = () => panelState(app, "1.0.0", null);
  const panes = () => (["welcome", "items", "customers", "documents"] as const).filter(name => state()[name]);
  // Without a connection there is nothing to search, so every mode shows only the welcome.
  app.search.switchMode(mode);
  expect(panes()).toEqual(["welcome"]);
  app.connection.useDemo();
  app.search.switchMode(mode);
  expect(panes()).toEqual([pane]);
  // An empty query is needed for the "←→" hint, which is left out while text is typed.
  app.search.records.query = "";
  // The arrays must have the same length, so a surplus hint fails the test too.
  expect(state().footer).toMatchObject({ hints: keys.map(key => ({ keys: key })), right });
});

test.each<{ what: string; begin: (service: MemoryService) => void; says: string; primary: string }>([
  {
    what: "the service has ended the sign-in",
    begin: service => service.next(ACCOUNT, { answer: INSUFFICIENT_SCOPE }),
    says: "Sign in again in Settings",
    primary: "Sign in again",
  },
  {
    what: "the person has no organization any more",
    begin: service => (service.person = { email: "sam@quorvel.example" }),
    says: "choose your company's Books organization",
    primary: "Choose organization",
  },
  {
    what: "the sign-in doesn't reach Zoho any more",
    // The same refusal as in the first row, but for Zoho's records instead of the account. The
    // button is the same, while the message differs.
    begin: service => service.next(ZOHO, { answer: INSUFFICIENT_SCOPE }),
    says: "so Tessan can reach Zoho",
    primary: "Sign in again",
  },
])("a panel that is empty because $what says so", async ({ begin, says, primary }) => {
  const service = new MemoryService(new ZohoRecords());
  const app = officeModelAt(service);
  // Waits for the requests made at the start. Otherwise one of them could use up the answer that
  // `begin` prepares.
  await expect.poll(() => app.payments.account.isCurrent && !app.catalogSync.isSyncing).toBe(true);
  // Shows that the panel is in order beforehand, so that the later welcome must come from `begin`.
  expect(panelState(app, "1.0.0", null)).toMatchObject({ welcome: null, banners: [] });
  begin(service);
  // The rows fail at different requests, so both the account and the catalog are loaded again.
  app.payments.refreshAccount();
  app.catalogSync.sync();
  const welcome = { message: expect.stringContaining(says), primary };
  // The empty `banners` ensures that the welcome's message isn't repeated in a banner.
  await expect.poll(() => panelState(app, "1.0.0", null)).toMatchObject({ welcome, banners: [] });
});

test("a panel without an organization says that it is looked for, until the account has been read", async () => {
  const app = officeModelAt(new MemoryService(new ZohoRecords()));
  app.preferences.change({ organization: null });
  // Nothing is awaited in this loop, so the account can't have been read before both modes are
  // checked.
  for (const mode of ["items", "quotes"] as const) {
    app.search.switchMode(mode);
    expect(panelState(app, "1.0.0", null).welcome).toMatchObject({ title: "Finding your organization…" });
  }
  await expect.poll(() => panelState(app, "1.0.0", null).welcome).toBeNull();
});

test("an item's row says how many of it are on the quote", () => {
  const { items } = composing(app => app.quoteActions.removeSelectedFromQuote());
  expect(items?.rows.map(({ quantity }) => quantity)).toEqual(["×2", null]);
});

test("the Quote button counts the pieces, and is there only while there are items to put on a quote", () => {
  expect(panelShowing().quoteButton).toBeNull();
  expect(panelState(demoModel(), "1.0.0", null).quoteButton).toMatchObject({ count: null, highlighted: false });
  // A cleared quote is still highlighted while its composer is open, but no longer filled.
  expect(composing(({ quote }) => quote.clear()).quoteButton).toMatchObject({ filled: false, highlighted: true });
  // `count` has the pieces and the accessibility text has the lines: 3 pieces on 2 lines.
  expect(composing(({ quote }) => quote.hide()).quoteButton).toEqual({
    count: "3",
    filled: true,
    highlighted: true,
    expanded: false,
    accessibility: "Show quote with 2 lines, $644.94",
  });
});

test("the panel and Settings say that something can't be saved only until it is, though nobody does anything", () => {
  const files = memoryFiles();
  const app = testModel({ files });
  const warnings: boolean[] = [];
  // Searches the whole state as text, so it doesn't matter which field holds the warning.
  const isSaid = (texts: object) => JSON.stringify(texts).includes("can't save");
  // Compares both views at every notification, so they may not disagree even briefly.
  app.subscribe(() => {
    const isInPanel = isSaid(panelState(app, "1.2.0", null).banners);
    expect(isSaid(settingsState(app))).toBe(isInPanel);
    warnings.push(isInPanel);
  });
  vi.spyOn(console, "error").mockReturnValue();
  // Makes each replacement of a file fail as if the disk were full.
  const full = vi.spyOn(files, "replace").mockImplementation(() => {
    throw new Error("ENOSPC");
  });
  app.preferences.change({ basis: "accounting" });
  expect(warnings.at(-1)).toBe(true);
  full.mockRestore();
  // Nothing is changed after the disk works again, so `tick` alone must save and clear the
  // warning. It must also notify, because `warnings` grows only in the subscriber and would
  // otherwise still end with true.
  app.tick();
  expect(warnings.at(-1)).toBe(false);
});
