/*
 * Tests the settings requests as the page sends them, by name and with untyped arguments.
 * `settings` builds an app whose platform only records the addresses it is asked to open, and
 * windows made of mock functions. The tests send requests and then look at the preferences, the
 * themes, the opened addresses or the calls to the windows.
 */
import { expect, test, vi } from "vitest";
import { settingsState } from "../../app/settings/settingsState";
import { MAKER } from "../../core/maker";
import { testModel } from "../../testing/people/models";
import { runIntent } from "../bridge/dispatch";
import { settingsIntents } from "./settingsIntents";

function settings() {
  const opened: string[] = [];
  // `void` drops the count that `push` returns, so the function resolves to nothing.
  const app = testModel({ platform: { copy: async () => {}, openURL: async address => void opened.push(address) } });
  const windows = { showSearch: vi.fn(), openAppearance: vi.fn(), openChatGPT: vi.fn(), end: vi.fn() };
  const intents = settingsIntents(app, windows);
  return { app, opened, windows, ask: (name: string, ...args: unknown[]) => runIntent(intents, name, args) };
}

test("choices are kept, and wrong ones change nothing", () => {
  const { app, ask } = settings();
  ask("useTheme", "preset:navy");
  ask("setAppearance", "scheduled");
  ask("setBasis", "accounting");
  ask("setShortcut", "commandShiftSpace");
  // "toString" exists on every plain object, so it would pass a careless key lookup. "Dark"
  // differs only in its capital, and `["dark"]` would become "dark" if it were used as a key.
  for (const wrong of ["toString", "Dark", null, undefined, ["dark"]]) {
    for (const name of ["useTheme", "setAppearance", "setBasis", "setShortcut"]) ask(name, wrong);
  }
  expect(app.themes.shownTheme.id).toBe("preset:navy");
  expect(app.preferences.current).toMatchObject({ appearance: "scheduled", basis: "accounting" });
  expect(app.preferences.current.shortcut).toBe("commandShiftSpace");
});

test("the company's details change one at a time, and come back together", () => {
  const { app, ask } = settings();
  // The space at the end must survive, since the text is kept just as it is typed.
  ask("setCompany", "phone", "555 ");
  ask("setCompany", "note", "");
  // "fax" isn't one of the details and 7 isn't a text, so neither request may leave a trace in the
  // company below.
  ask("setCompany", "fax", "556");
  ask("setCompany", "name", 7);
  const { company, companyIsDefault } = settingsState(app);
  expect([company, companyIsDefault]).toEqual([{ ...MAKER.company, phone: "555 ", note: "" }, false]);
  ask("restoreCompany");
  expect(settingsState(app)).toMatchObject({ company: MAKER.company, companyIsDefault: true });
});

test("a theme that is being customized keeps its place", () => {
  const { app, ask } = settings();
  // Starts customizing the shown theme, and the request for another theme must then not take over
  // as the active one.
  app.themes.customize(app.themes.shownTheme);
  ask("useTheme", "preset:sage");
  expect(app.themes.settings.active).not.toBe("preset:sage");
});

test("only the service's own site is opened", () => {
  const { opened, ask } = settings();
  // Only the exact address passes: the same site with a query, or over plain http, is refused.
  for (const address of [MAKER.service, `${MAKER.service}/?next=1`, MAKER.service.replace("https", "http"), ""]) {
    ask("openURL", address);
  }
  expect(opened).toEqual([MAKER.service]);
});

test("a browser that can't be opened does the app no harm", async () => {
  // Keeps the expected error out of the test output and records it for the check below.
  const log = vi.spyOn(console, "error").mockReturnValue();
  const { app, ask } = settings();
  vi.spyOn(app.options.platform, "openURL").mockRejectedValue(new Error("No browser."));
  ask("openURL", MAKER.service);
  // The rejection is handled after `ask` has returned, so the log is polled until the error
  // appears in it.
  await expect.poll(() => log.mock.calls).toEqual([[new Error("No browser.")]]);
});

test("the demo comes up in the search panel", () => {
  const { app, windows, ask } = settings();
  ask("tryDemo");
  // The demo must both make searching possible and show the search panel exactly once.
  expect([app.connection.canSearch, windows.showSearch.mock.calls.length]).toEqual([true, 1]);
});
