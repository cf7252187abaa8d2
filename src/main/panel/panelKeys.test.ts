/*
 * Presses keys on the panel and checks both answers: whether the key is kept from the page, and
 * what happened in the app. A press is a plain object with the key's place, its character and its
 * modifiers, and the scene adds the models, the windows, the focus and whether the panel is
 * blocked. Some tests go through a table of single keys, others try a whole range of keys so that
 * a new shortcut is covered without being listed. Models aren't shared between tests, but several
 * tests press many keys on one model on purpose.
 */
import { expect, test, vi } from "vitest";
import { chord } from "../../core/bridge/keys";
import { catalogOf } from "../../core/catalog/catalog";
import { deepEqual } from "../../core/values/equal";
import { demoModel, testModel, testWindows } from "../../testing/people/models";
import { signedInFiles, signedInModel } from "../../testing/people/signedIn";
import { documentOf } from "../../testing/records/documents";
import { item } from "../../testing/records/items";
import { connectionWith } from "../../testing/service/plandrel";
import { NO_FOCUS } from "../bridge/dispatch";
import { panelKey } from "./panelKeys";

const CTRL = { ctrl: true };
const CTRL_SHIFT = { ctrl: true, shift: true };
/**
 * The focus as the page reports it, each built from a simpler one. OPEN_MENU, for example, is a
 * button that uses the arrows and has its menu open, and FIELD is a text field with text that
 * isn't the search field.
 */
const SHEET = { ...NO_FOCUS, modal: true };
const BUTTON = { ...NO_FOCUS, control: true };
const MENU = { ...BUTTON, arrows: true };
const OPEN_MENU = { ...MENU, menu: true };
const SEARCH = { ...NO_FOCUS, editing: true, textEmpty: false, search: true };
const EMPTY_SEARCH = { ...SEARCH, textEmpty: true };
const FIELD = { ...SEARCH, search: false };

/**
 * Serves as the expected result and as the name of the case. The texts for hiding, Settings and
 * Help must equal those that `testWindows` writes down, and "selects ..." must equal the text
 * built from the SKU in the test.
 */
const does = {
  hide: "hides the panel",
  settings: "opens Settings",
  help: "opens Help",
  palette: "opens the palette",
  search: "goes to the search field",
  up: "selects B30_WS",
  down: "selects BEP_WS",
  description: "copies the description",
  sku: "copies the SKU",
  pin: "pins the panel",
  nothing: "does nothing, and is kept from the page",
};

// A result of null means that the page gets the key and the panel does nothing. `does.nothing`
// also has no effect, but the page doesn't get the key. Two effects are joined in the order of the
// list `happened` in the test, not in the order in time.
test.each([
  { what: "Escape", code: "Escape", result: does.hide },
  { what: "Escape in an open sheet", code: "Escape", focus: SHEET, result: null },
  { what: "Escape in an open menu", code: "Escape", focus: OPEN_MENU, result: null },
  { what: "Escape with another key", code: "Escape", held: { shift: true }, result: null },
  { what: "Ctrl+Comma", code: "Comma", held: CTRL, focus: SEARCH, result: does.settings },
  { what: "Escape, held since it closed a sheet", code: "Escape", held: { repeat: true }, result: does.nothing },
  { what: "Ctrl+K", code: "KeyK", held: CTRL, focus: SEARCH, result: does.palette },
  { what: "Ctrl+K, held down", code: "KeyK", held: { ...CTRL, repeat: true }, result: does.nothing },
  { what: "Ctrl+K in an open sheet", code: "KeyK", held: CTRL, focus: SHEET, result: does.nothing },
  { what: "Ctrl+H", code: "KeyH", held: CTRL, focus: SEARCH, result: does.help },
  { what: "Ctrl+?", code: "Slash", held: CTRL_SHIFT, result: does.help },
  { what: "F1", code: "F1", result: does.help },
  { what: "Ctrl+L", code: "KeyL", held: CTRL, focus: FIELD, result: does.pin },
  { what: "Ctrl+L, held down", code: "KeyL", held: { ...CTRL, repeat: true }, result: does.nothing },
  { what: "Ctrl+Shift+L", code: "KeyL", held: CTRL_SHIFT, result: null },
  { what: "AltGr+L, which may type ł,", code: "KeyL", held: { ...CTRL, alt: true }, result: null },
  { what: "Ctrl+Win+L", code: "KeyL", held: { ...CTRL, meta: true }, result: null },
  { what: "Ctrl+L in an open sheet", code: "KeyL", held: CTRL, focus: SHEET, result: null },
  { what: "Ctrl+], which is the page's,", code: "BracketRight", held: CTRL, result: null },
  { what: "Ctrl+] while blocked", code: "BracketRight", held: CTRL, isBlocked: true, result: does.nothing },
  { what: "Ctrl+Shift+[ while blocked", code: "BracketLeft", held: CTRL_SHIFT, isBlocked: true, result: does.nothing },
  { what: "Ctrl+] with no filter", code: "BracketRight", held: CTRL, isBlocked: true, isDemo: false, result: null },
  { what: "Escape while blocked", code: "Escape", isBlocked: true, result: does.hide },
  { what: "Ctrl+1", code: "Digit1", held: CTRL, result: does.search },
  { what: "Ctrl+Alt+1, which may type a character,", code: "Digit1", held: { ...CTRL, alt: true }, result: null },
  { what: "a digit", code: "Digit1", result: null },
  { what: "a key of no mode", code: "Minus", held: CTRL, result: null },
  { what: "Up in the search field", code: "ArrowUp", focus: SEARCH, result: does.up },
  { what: "Down in the search field", code: "ArrowDown", focus: SEARCH, result: does.down },
  { what: "Down, held down", code: "ArrowDown", held: { repeat: true }, result: does.down },
  { what: "Down on a button", code: "ArrowDown", focus: BUTTON, result: `${does.search}, ${does.down}` },
  { what: "Down in another field", code: "ArrowDown", focus: FIELD, result: null },
  { what: "Down on a menu reached by keyboard", code: "ArrowDown", focus: MENU, result: null },
  { what: "Right in the empty search field", code: "ArrowRight", focus: EMPTY_SEARCH, result: does.search },
  { what: "Right in a text", code: "ArrowRight", focus: SEARCH, result: null },
  {
    what: "Right in another field that is empty",
    code: "ArrowRight",
    focus: { ...FIELD, textEmpty: true },
    result: null,
  },
  { what: "Left on a choice reached by keyboard", code: "ArrowLeft", focus: MENU, result: null },
  { what: "Enter in the search field", code: "Enter", focus: SEARCH, result: `${does.search}, ${does.description}` },
  { what: "the keypad's Enter", code: "NumpadEnter", focus: SEARCH, result: `${does.search}, ${does.description}` },
  { what: "Enter, held since it ran a command", code: "Enter", held: { repeat: true }, result: does.nothing },
  { what: "Enter in another field", code: "Enter", focus: FIELD, result: null },
  { what: "Enter on a button", code: "Enter", focus: BUTTON, result: null },
  { what: "Ctrl+Shift+C", code: "KeyC", held: CTRL_SHIFT, focus: SEARCH, result: `${does.search}, ${does.sku}` },
  { what: "Ctrl+C", code: "KeyC", held: CTRL, focus: SEARCH, result: null },
])("$what: $result", async ({ code, held, focus = NO_FOCUS, isBlocked = false, isDemo = true, result }) => {
  const copied: string[] = [];
  const app = testModel({ copied });
  if (isDemo) app.connection.useDemo();
  // The selected record needs a neighbour on each side, so that Up and Down both have somewhere to
  // go: B30_WS comes before it and BEP_WS after it.
  app.items.query = "base cabinet";
  app.items.selectByID("103");
  // Read after the set-up, so that only the effects of the key are counted.
  const before = { focusRequest: app.search.focusRequest, selected: app.items.selected?.sku };
  const asked: string[] = [];
  const windows = testWindows(asked);
  // `held` comes last and overrides the defaults, so a case names only what differs.
  const press = { code, key: "", ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...held };

  expect(panelKey(press, { app, windows, focus, isBlocked })).toBe(result !== null);
  // Lets promise callbacks that are already waiting run, so that a copied text is in the list
  // before it is read.
  await null;
  // Effects that didn't happen are false here and are filtered out below. B36_WS is the SKU of the
  // selected record, and any other copied text counts as its description.
  const happened = [
    ...asked,
    app.palette.isOpen && does.palette,
    app.pin.panelPinned && does.pin,
    app.search.focusRequest > before.focusRequest && does.search,
    app.items.selected?.sku !== before.selected && `selects ${app.items.selected?.sku}`,
    ...copied.map(text => (text === "B36_WS" ? does.sku : does.description)),
  ];
  expect(happened.filter(Boolean).join(", ")).toBe(result === null || result === does.nothing ? "" : result);
});

// Works in two passes for each key. A free panel shows whether the key opens something, and a
// panel with Paste a list open shows whether the key is held back with the message. Every key
// found in the first pass must also be found in the second.
test("a sheet that somebody is at holds back each key that opens something else, and says so", async () => {
  const codes = ["F1", "Comma", "Slash", "Backspace", ..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"].map(key =>
    key.length === 1 ? `Key${key}` : key,
  );
  const held = [{}, { ctrl: true }, { ctrl: true, shift: true }, { ctrl: true, alt: true }, { alt: true }];
  // Makes 200 presses: 30 codes and 10 digits, each with 5 sets of modifiers. "K" becomes the
  // place "KeyK" with the key "k", and "1" becomes "Digit1" with the key "1", while longer names
  // such as "F1" stay as they are.
  const presses = [...codes, ..."0123456789"].flatMap(code =>
    held.map(modifiers => {
      const place = code.length === 1 ? `Digit${code}` : code;
      const key = place.replace(/^(Key|Digit)/, "").toLowerCase();
      return { code: place, key, ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...modifiers };
    }),
  );
  const [opening, heldBack] = [new Set<string>(), new Set<string>()];
  for (const press of presses) {
    const asked: string[] = [];
    const app = demoModel();
    app.quoteActions.addSelectedToQuote();
    app.quoteActions.showQuoteComposer();
    const scene = { app, windows: testWindows(asked), isBlocked: false };
    // A function, because it is read before and after the press. The number of windows asked for
    // is part of it, so a key that opens Help changes it from 0 to 1.
    const place = () => [app.search.mode, app.quote.isPresented, app.quote.newCustomer.current, asked.length];
    const before = place();
    panelKey(press, { ...scene, focus: NO_FOCUS });
    if (app.covers.blocksPanelShortcuts || !deepEqual(place(), before)) opening.add(chord(press));

    // A second model, because the first one may have been changed by the key. Its press comes
    // after the comparison above, so what it adds to `asked` can't make the key count as opening
    // something.
    const busy = demoModel();
    busy.quoteActions.showQuoteComposer();
    busy.pasting.show("list", "2 B30");
    panelKey(press, { ...scene, app: busy, focus: { ...FIELD, modal: true } });
    if (busy.overSheets.text === "Paste a list is open. Press Esc first.") heldBack.add(chord(press));
  }
  // `delete` returns true only if the key was in the set, so this line also checks that the
  // shortcut still works on a free panel.
  expect(opening.delete("Ctrl+Alt+KeyV")).toBe(true); // Opens Paste a list, which is already open.
  // If the first pass found no keys, the comparison below would pass without checking anything.
  expect(opening.size).toBeGreaterThan(15);
  expect([...opening].filter(keys => !heldBack.has(keys))).toEqual([]);
});

test("a held Ctrl+Enter opens one page", async () => {
  const openURL = vi.fn(async () => {});
  const app = signedInModel(signedInFiles(connectionWith()), { platform: { copy: async () => {}, openURL } });
  app.catalog.replace(catalogOf([item({ id: "101" })]));
  const scene = { app, windows: testWindows(), focus: SEARCH, isBlocked: false };
  // One real press and two repeats on the same scene. The repeats must be taken as well, or the
  // page would get them, but they must not open the page again.
  for (const repeat of [false, true, true]) {
    const press = { code: "Enter", key: "Enter", ctrl: true, alt: false, shift: false, meta: false, repeat };
    expect(panelKey(press, scene)).toBe(true);
  }
  await null;
  expect(openURL.mock.calls).toEqual([["https://inventory.zoho.com/app/700000001#/inventory/items/101"]]);
});

// With Ctrl alone the place of the key decides, so Ctrl+2 works even where it types é. With Ctrl
// and Alt the character matters too: "0" is the shortcut, but "}" is typed with AltGr and is left
// to the page. Left in the first mode goes round to salesReturns.
test.each([
  { what: "Ctrl+6", code: "Digit6", key: "6", mode: "invoices" },
  { what: "Ctrl+2, where that key types é,", code: "Digit2", key: "é", mode: "customers" },
  { what: "Ctrl+Alt+0", code: "Digit0", key: "0", alt: true, mode: "salesReturns" },
  { what: "AltGr+0, where it types },", code: "Digit0", key: "}", alt: true, mode: "items" },
  { what: "Left in the first mode", code: "ArrowLeft", key: "ArrowLeft", ctrl: false, mode: "salesReturns" },
])("after $what the mode is $mode", ({ code, key, ctrl = true, alt = false, mode }) => {
  const app = testModel();
  const press = { code, key, ctrl, alt, shift: false, meta: false, repeat: false };
  const isTaken = panelKey(press, { app, windows: testWindows(), focus: EMPTY_SEARCH, isBlocked: false });
  // "items" is the mode at the start, so it stands for a key that wasn't taken.
  expect([app.search.mode, isTaken]).toEqual([mode, mode !== "items"]);
});

// "QT-0" first finds only QT-003, and the quote with exactly that number arrives after the key.
// Enter and Ctrl+Shift+P hold the selection, so the quote they were pressed for stays selected.
// Ctrl+Shift+R doesn't hold it, so the exact match takes over.
test.each([
  { what: "Ctrl+Shift+R", code: "KeyR", held: CTRL_SHIFT, selected: "QT-0" },
  { what: "Enter", code: "Enter", held: {}, selected: "QT-003" },
  { what: "Ctrl+Shift+P", code: "KeyP", held: CTRL_SHIFT, selected: "QT-003" },
])("after $what the quote whose number is typed comes, and $selected is selected", ({ code, held, selected }) => {
  const app = demoModel();
  const { quotes } = app.documents;
  app.search.search("QT-0", "quotes");
  expect(quotes.selected?.number).toBe("QT-003");
  const press = { code, key: code, ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...held };
  panelKey(press, { app, windows: testWindows(), focus: SEARCH, isBlocked: false });
  quotes.applyRead([documentOf("quotes", { id: "999", number: "QT-0" })], 0);
  expect(quotes.selected?.number).toBe(selected);
});

test("a mode's key takes a number along only while the empty list offers that", () => {
  const app = testModel();
  app.connection.useDemo();
  const { search, documents } = app;
  const press = { code: "Digit6", key: "6", ctrl: true, alt: false, shift: false, meta: false, repeat: false };
  // Both calls use the same model, and their order matters. INV-002 isn't among the quotes, so the
  // key takes the number to the invoices. QT-002 is found, so the key only changes the mode, and
  // the invoices still show the query of the first call.
  const from = (text: string) => {
    search.search(text, "quotes");
    panelKey(press, { app, windows: testWindows(), focus: SEARCH, isBlocked: false });
    return [search.mode, documents.invoices.query];
  };
  expect(from("INV-002")).toEqual(["invoices", "INV-002"]);
  expect(from("QT-002")).toEqual(["invoices", "INV-002"]);
});

test.each(["the composer", "the invoices"])(
  "over %s no key writes, clears or opens anything under the tour's card",
  place => {
    const app = testModel();
    app.connection.useDemo();
    app.quoteActions.addSelectedToQuote();
    if (place === "the composer") app.quoteActions.showQuoteComposer();
    else app.search.switchMode("invoices");
    app.tour.startTour();
    // Kept to compare by identity at the end: a draft that was replaced by another object fails
    // the test, even if it looks the same.
    const { draft } = app.quote;
    const asked: string[] = [];
    // 29 keys with 5 sets of modifiers make 145 presses on one model without a reset, so a lasting
    // change by one of them is still there at the end.
    for (const key of [..."ABCDEFGHIJKLMNOPQRSTUVWXYZ", "Enter", "Backspace", "Delete"]) {
      for (const held of [CTRL, CTRL_SHIFT, { ctrl: true, alt: true }, { alt: true }, { alt: true, shift: true }]) {
        const code = key.length === 1 ? `Key${key}` : key;
        const press = { code, key, ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...held };
        panelKey(press, { app, windows: testWindows(asked), focus: NO_FOCUS, isBlocked: true });
      }
    }
    expect([app.covers.hasOpenSheet, app.editors.open]).toEqual([false, null]);
    // Help is the one window that may open under the card, and exactly once: of the keys pressed
    // here, only Ctrl+H asks for it.
    expect([app.quote.draft === draft, app.quote.creation.isCreating, asked]).toEqual([true, false, [does.help]]);
  },
);
