import type { AppModel } from "../../app/appModel";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { SearchMode } from "../../core/panel/searchMode";
import { chord } from "../bridge/keys";
import type { KeyPress } from "../desktop/desktop";
import type { PanelWishes } from "../shell/appWindows";

interface PanelKey {
  readonly keys: string;
  /** Otherwise the key is the page's. */
  readonly when?: (focus: FieldReport) => boolean;
  readonly run: (app: AppModel, windows: PanelWishes) => void;
}

/** In the order in which they are asked. The first that takes the key ends it. */
const KEYS: readonly PanelKey[] = [
  { keys: "Ctrl+Comma", run: (_, windows) => windows.openSettings() },
  { keys: "Escape", run: (_, windows) => windows.hideSearch() },
  { keys: "ArrowUp", when: movesSelection, run: ({ search }) => search.records.moveSelection(-1) },
  { keys: "ArrowDown", when: movesSelection, run: ({ search }) => search.records.moveSelection(1) },
  { keys: "ArrowLeft", when: movesMode, run: ({ search }) => search.moveMode(-1) },
  { keys: "ArrowRight", when: movesMode, run: ({ search }) => search.moveMode(1) },
  { keys: "Enter", when: ({ control }) => !control, run: ({ search }) => search.records.copySelection() },
  { keys: "Ctrl+Shift+KeyC", run: ({ search }) => search.records.copyIdentifier() },
];

/** Runs the panel's own keys. True keeps the key from the page; an open sheet or menu has all keys to itself. */
export function panelKey(key: KeyPress, focus: FieldReport, app: AppModel, windows: PanelWishes): boolean {
  if (focus.modal || focus.menu) return false;
  const pressed = chord(key);
  const mode = pressed === `Ctrl+${key.code}` ? SearchMode.fromKeyCode(key.code) : null;
  if (mode) {
    app.search.switchMode(mode);
    return true;
  }
  const taken = KEYS.find(({ keys, when }) => keys === pressed && (!when || when(focus)));
  taken?.run(app, windows);
  return taken !== undefined;
}

function movesSelection({ arrows, editing, search }: FieldReport): boolean {
  return search || !(editing || arrows);
}

function movesMode({ arrows, editing, textEmpty }: FieldReport): boolean {
  return !arrows && !(editing && !textEmpty);
}
