import type { AppModel } from "../../app/appModel";
import { openPalette } from "../../app/palette/palettePicks";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { SearchMode } from "../../core/panel/searchMode";
import { chord } from "../bridge/keys";
import type { KeyPress } from "../desktop/desktop";
import type { PanelWishes } from "../shell/appWindows";

/** The panel at the moment of a key. */
export interface KeyScene {
  readonly app: AppModel;
  readonly windows: PanelWishes;
  readonly focus: FieldReport;
  /** Something has to be answered first, so the page's own shortcuts must not run. */
  readonly isBlocked: boolean;
}

interface PanelKey {
  /** With exactly these modifiers, as `chord` writes them. */
  readonly keys: string;
  /** Otherwise the rows below are asked. */
  readonly when?: (scene: KeyScene) => boolean;
  /** A held key runs once. Its repeats are still kept from the page. */
  readonly once?: true;
  /** Without it the key is only kept from the page. */
  readonly run?: (scene: KeyScene) => void;
}

const PALETTE = "Ctrl+KeyK";

/** In the order in which they are asked. The first row that takes a key ends it; what none takes is the page's. */
const KEYS: readonly PanelKey[] = [
  // The panel itself and its modes
  { keys: PALETTE, once: true, when: ({ app }) => app.palette.isOpen, run: ({ app }) => app.palette.close() },
  { keys: PALETTE, once: true, run: ({ app, windows }) => openPalette(app, windows) },
  { keys: "Ctrl+KeyH", run: ({ windows }) => windows.openHelp() },
  { keys: "Ctrl+Shift+Slash", run: ({ windows }) => windows.openHelp() },
  { keys: "F1", run: ({ windows }) => windows.openHelp() },
  { keys: "Ctrl+KeyL", once: true, run: ({ app }) => app.pin.togglePanelPin() },
  ...[..."123456789"].flatMap(digit => modeKey(`Digit${digit}`)),

  // The page's own shortcuts, while they are blocked
  { keys: "Ctrl+BracketLeft", when: blocksFilter("primary") },
  { keys: "Ctrl+BracketRight", when: blocksFilter("primary") },
  { keys: "Ctrl+Shift+BracketLeft", when: blocksFilter("secondary") },
  { keys: "Ctrl+Shift+BracketRight", when: blocksFilter("secondary") },

  // Whatever the panel shows
  { keys: "Ctrl+Comma", run: ({ windows }) => windows.openSettings() },
  { keys: "Ctrl+KeyR", once: true, run: ({ app }) => app.search.records.refreshSelected() },
  { keys: "Ctrl+Shift+KeyR", once: true, run: ({ app }) => app.search.records.sync() },

  // The search. Escape and Enter may still be held from a sheet that they closed.
  { keys: "Escape", once: true, run: ({ windows }) => windows.hideSearch() },
  { keys: "ArrowUp", when: movesSelection, run: ({ app }) => app.search.records.moveSelection(-1) },
  { keys: "ArrowDown", when: movesSelection, run: ({ app }) => app.search.records.moveSelection(1) },
  { keys: "ArrowLeft", when: movesMode, run: ({ app }) => app.search.moveMode(-1) },
  { keys: "ArrowRight", when: movesMode, run: ({ app }) => app.search.moveMode(1) },
  {
    keys: "Enter",
    once: true,
    when: ({ focus }) => !focus.control,
    run: ({ app }) => app.search.records.copySelection(),
  },
  { keys: "Ctrl+Enter", once: true, run: ({ app }) => app.search.records.openSelectedInZoho() },
  { keys: "Ctrl+Shift+KeyC", run: ({ app }) => app.search.records.copyIdentifier() },
];

const TOUR_KEYS: readonly PanelKey[] = [
  { keys: "Escape", run: ({ app }) => app.tour.finishTour() },
  { keys: "ArrowLeft", run: ({ app }) => app.tour.moveTour(-1) },
  { keys: "ArrowRight", once: true, run: ({ app }) => app.tour.moveTour(1) },
  { keys: "Enter", once: true, run: ({ app }) => app.tour.moveTour(1) },
];

/** Runs the panel's own keys. True keeps the key from the page. */
export function panelKey(key: KeyPress, scene: KeyScene): boolean {
  const { app, focus } = scene;
  const isPalette = chord(key) === PALETTE;
  // An open sheet or menu has all keys to itself, also those that are pressed while the page is still drawing it.
  if (focus.modal) return isPalette && !app.palette.isOpen;
  if (focus.menu || (app.hasOpenSheet && !isPalette)) return false;
  if (!app.tour.isShown || key.ctrl) return runKey(KEYS, key, scene);
  runKey(TOUR_KEYS, key, scene);
  return true; // Nothing is typed under a card.
}

function runKey(table: readonly PanelKey[], key: KeyPress, scene: KeyScene): boolean {
  const pressed = chord(key);
  const row = table.find(({ keys, when }) => keys === pressed && (when?.(scene) ?? true));
  if (!row) return false;
  if (!(row.once && key.repeat)) row.run?.(scene);
  return true;
}

function modeKey(code: string): readonly PanelKey[] {
  const mode = SearchMode.fromKeyCode(code);
  return mode ? [{ keys: `Ctrl+${code}`, run: ({ app }) => app.search.switchMode(mode) }] : [];
}

/** Where the mode has no such filter the key is the focused field's, blocked or not. */
function blocksFilter(filter: "primary" | "secondary"): (scene: KeyScene) => boolean {
  return ({ app, isBlocked }) => isBlocked && app.search.filterCycles[filter];
}

function movesSelection({ focus: { arrows, editing, search } }: KeyScene): boolean {
  return search || !(editing || arrows);
}

function movesMode({ focus: { arrows, editing, textEmpty } }: KeyScene): boolean {
  return !arrows && !(editing && !textEmpty);
}
