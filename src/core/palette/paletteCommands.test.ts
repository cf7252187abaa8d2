import { expect, test } from "vitest";
import { rowsOffered } from "../../testing/people/palette";
import type { PaletteContext } from "./paletteContext";

const OF_PDF = ["sel.pdf", "sel.email", "sel.text"];
const SELECTED = ["sel.add", "sel.copy", "sel.copyId", "sel.openZoho", "sel.edit", "sel.refresh", ...OF_PDF];

const ids = (changes?: Partial<PaletteContext>) => rowsOffered({ recordHasPDF: true, ...changes }).map(({ id }) => id);

test.each([
  { what: "without a selection", changes: { hasSelection: false }, gone: SELECTED },
  { what: "without a PDF", changes: { recordHasPDF: false }, gone: OF_PDF },
  {
    what: "in the demo",
    changes: { isDemo: true },
    gone: ["sel.openZoho", "sel.refresh", "sel.email", "sel.text", "sync.mode"],
  },
  {
    what: "beside the composer",
    changes: { composerOpen: true },
    gone: ["sel.copy", "sel.copyId", "sel.openZoho", "sel.edit", "sel.pdf"],
  },
  { what: "while an editor is open", changes: { canOpenEditor: false }, gone: ["sel.edit"] },
  {
    what: "signed in without an organization",
    base: { canSearch: false },
    changes: { canSearch: false, isConnected: true },
    gone: ["app.signIn"],
  },
  { what: "during a sync", changes: { isSyncing: true }, gone: ["sync.mode"] },
  { what: "during a refresh", changes: { isRefreshing: true }, gone: ["sel.refresh"] },
])("$what these aren't offered: $gone", ({ base = {}, changes, gone }) => {
  expect(ids(base).filter(id => !ids(changes).includes(id))).toEqual(gone);
});

test("signed out, only the app's own commands are offered, and no theme over unsaved changes", () => {
  expect(
    ids({ canSearch: false, themeDraftUnsaved: true, helpTopics: [{ id: "sync", title: "Sync", terms: [] }] }),
  ).toEqual([
    "app.pin",
    "app.signIn",
    "app.demo",
    "app.settings",
    "help.open",
    "help.tour",
    "appearance.scheme",
    "appearance.open",
    "help-topic",
    "help-topic:sync",
  ]);
});

test("rows say what they would do now, and only the theme in use is marked", () => {
  const rows = rowsOffered({ isPinned: true, isDark: true, themeInUse: "preset:navy" });
  expect(rows.map(({ title }) => title)).toEqual(expect.arrayContaining(["Unpin search", "Switch to light mode"]));
  expect(rows.filter(({ inUse }) => inUse)).toMatchObject([{ id: "theme:preset:navy", title: "Theme: Navy" }]);
});
