import { openPalette } from "../../app/palette/palettePicks";
import { chord, type KeyPress } from "../../core/bridge/keys";
import { SearchMode } from "../../core/panel/searchMode";
import { QUICK_LOOK_KEYS } from "../quickLook/quickLookKeys";
import { COMPOSER_KEYS, OPENING_SHEET_KEYS, QUOTE_KEYS } from "../quote/quoteKeys";
import { TOUR_KEYS, UNDER_THE_TOUR } from "../tour/tourKeys";
import { type KeyLayer, type KeyScene, type PanelKey, runKey } from "./keyLayers";

const PALETTE = "Ctrl+KeyK";

/** Passes keys to an open sheet or menu, even before the page has drawn it. */
const UNDER_A_SHEET: KeyLayer = {
  when: ({ app, focus }) => focus.modal || focus.menu || app.covers.pageHasKeys,
  rows: [
    { keys: PALETTE, when: ({ app }) => !app.palette.isOpen },
    { keys: PALETTE, once: true, when: ({ focus }) => !focus.modal, run: ({ app }) => app.palette.close() },
    {
      keys: "Ctrl+Alt+KeyV",
      once: true,
      when: ({ app }) => app.list.isOpen || app.pasting.has("list"),
      run: ({ app }) => app.quoteActions.requestPasteList(),
    },
  ],
  rest: () => "page",
};

/** Escape in a changed field restores the old text, and doesn't close anything. */
const TYPING: KeyLayer = {
  when: ({ focus }) => focus.changed,
  rows: [],
  rest: key => (chord(key) === "Escape" ? "page" : "below"),
};

const FRAME: KeyLayer = {
  rows: [
    { keys: PALETTE, once: true, isForPanel: true, run: ({ app, windows }) => openPalette(app, windows) },
    { keys: "Ctrl+KeyH", isForPanel: true, run: ({ windows }) => windows.openHelp() },
    { keys: "Ctrl+Shift+Slash", isForPanel: true, run: ({ windows }) => windows.openHelp() },
    { keys: "F1", isForPanel: true, run: ({ windows }) => windows.openHelp() },
    { keys: "Ctrl+KeyL", once: true, run: ({ app }) => app.pin.togglePanelPin() },
    { keys: "Ctrl+Comma", isForPanel: true, run: ({ windows }) => windows.openSettings() },
    { keys: "Ctrl+Digit0", once: true, isForPanel: true, run: ({ app }) => app.quoteActions.toggleQuoteComposer() },
  ],
};

const MODES: KeyLayer = { rows: SearchMode.allCases.map(modeKey) };

/** Disables shortcuts that the panel's web page normally handles. Applies while a sheet, a form or a question is open. */
const BLOCKED: KeyLayer = {
  when: ({ isBlocked }) => isBlocked,
  rows: [
    { keys: "Ctrl+Alt+KeyT", isForPanel: ({ trim }) => trim.isOpen },
    { keys: "Ctrl+BracketLeft", when: hasFilter("primary") },
    { keys: "Ctrl+BracketRight", when: hasFilter("primary") },
    { keys: "Ctrl+Shift+BracketLeft", when: hasFilter("secondary") },
    { keys: "Ctrl+Shift+BracketRight", when: hasFilter("secondary") },
  ],
};

const ANY_STATE: KeyLayer = {
  rows: [
    {
      keys: "Ctrl+KeyE",
      once: true,
      isForPanel: ({ editors }) => editors.open !== null,
      run: ({ app }) => app.editors.editSelected(),
    },
    { keys: "Ctrl+KeyR", once: true, usesResult: true, run: ({ app }) => app.search.records.refreshSelected() },
    { keys: "Ctrl+Shift+KeyR", once: true, run: ({ app }) => app.search.records.sync() },
    { keys: "ArrowUp", when: movesSelection, run: scene => moveSelection(scene, -1) },
    { keys: "ArrowDown", when: movesSelection, run: scene => moveSelection(scene, 1) },
  ],
};

const DOCUMENTS: KeyLayer = {
  when: ({ app }) => app.activeDocument !== null && !app.quote.isPresented,
  rows: [{ keys: "Ctrl+Shift+KeyP", once: true, isForPanel: true, run: ({ app }) => app.pdf.open() }],
};

/**
 * Shortcuts of the search. Escape and Enter ignore repeats, since the user may still hold the key that has just closed
 * a sheet.
 */
const SEARCH: KeyLayer = {
  rows: [
    { keys: "Escape", once: true, run: ({ windows }) => windows.hideSearch() },
    { keys: "ArrowLeft", when: movesMode, run: ({ app }) => app.search.moveMode(-1) },
    { keys: "ArrowRight", when: movesMode, run: ({ app }) => app.search.moveMode(1) },
    {
      keys: "Enter",
      once: true,
      usesResult: true,
      when: ({ focus: { control, editing, search } }) => search || !(control || editing),
      run: ({ app }) => app.search.records.copySelection(),
    },
    { keys: "Ctrl+Enter", once: true, usesResult: true, run: ({ app }) => app.search.records.openSelectedInZoho() },
    {
      keys: "Ctrl+Shift+KeyC",
      usesResult: true,
      isForPanel: true,
      run: ({ app }) => app.search.records.copyIdentifier(),
    },
  ],
};

/** All shortcuts that are disabled while a sheet is open, including `ANY_STATE`. */
const UNDER_SHEETS = [FRAME, MODES, UNDER_THE_TOUR, BLOCKED, ANY_STATE, DOCUMENTS, QUOTE_KEYS, COMPOSER_KEYS, SEARCH];

/**
 * Blocks the panel's shortcuts while a sheet is open, and tells the user. The palette and the PDF are excluded, because
 * they use some of these keys themselves.
 */
const HELD_BACK: KeyLayer = {
  when: ({ app: { covers, palette, pdf }, focus }) =>
    (focus.modal || covers.pageHasKeys) && !(focus.menu || palette.isOpen || pdf.isOpen),
  rows: UNDER_SHEETS.flatMap(({ rows }) => rows.filter(({ isForPanel }) => isForPanel)).map(({ keys, isForPanel }) => ({
    keys,
    once: true,
    when: ({ app }) => isForPanel === true || !isForPanel?.(app),
    run: ({ app }) => app.overSheets.show(`${app.covers.nameInSight} is open. Press Esc first.`, true),
  })),
};

/** Order in which the shortcuts are tried. */
const LAYERS = [TYPING, QUICK_LOOK_KEYS, TOUR_KEYS, HELD_BACK, OPENING_SHEET_KEYS, UNDER_A_SHEET, ...UNDER_SHEETS];

/** Runs one of the panel's shortcuts. Returns true if the page must not get the key. */
export function panelKey(key: KeyPress, scene: KeyScene): boolean {
  return runKey(LAYERS, key, scene);
}

function modeKey(mode: SearchMode): PanelKey {
  return { keys: SearchMode.chord(mode), isForPanel: true, run: ({ app }) => app.search.takeModeKey(mode) };
}

/** Returns a condition that is true if the current search mode has this filter. If not, the page gets the shortcut. */
function hasFilter(filter: "primary" | "secondary"): (scene: KeyScene) => boolean {
  return ({ app }) => app.search.filterCycles[filter];
}

function movesSelection({ focus: { arrows, editing, search } }: KeyScene): boolean {
  return search || !(editing || arrows);
}

/** Moves the selection in the search results. Takes the focus from a button, so that Enter acts on the selected result. */
function moveSelection({ app: { search }, focus }: KeyScene, rows: -1 | 1): void {
  search.records.moveSelection(rows);
  if (focus.control) search.requestFocus();
}

function movesMode({ focus: { arrows, editing, search, textEmpty } }: KeyScene): boolean {
  return search ? textEmpty : !(editing || arrows);
}
