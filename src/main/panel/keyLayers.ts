import type { AppModel } from "../../app/appModel";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { chord, type KeyPress } from "../../core/bridge/keys";
import type { PanelActions } from "../shell/appWindows";

/** State of the panel when a key is pressed. */
export interface KeyScene {
  readonly app: AppModel;
  readonly windows: PanelActions;
  readonly focus: FieldReport;
  /** True while a sheet, a form or a question is open. Shortcuts that the page handles are disabled then. */
  readonly isBlocked: boolean;
}

export interface PanelKey {
  /** Key with its modifiers: "Ctrl+KeyK". A function can accept several keys. */
  readonly keys: string | ((key: KeyPress) => boolean);
  /** Condition for this shortcut. If it is false, later shortcuts for the same key are tried. */
  readonly when?: (scene: KeyScene) => boolean;
  /** Runs the shortcut only once while the key is held down. The page doesn't get the repeated key presses either. */
  readonly once?: true;
  /**
   * True if the shortcut acts on the selected search result. The search text is then selected, so that the next letters
   * start a new search.
   */
  readonly usesResult?: true;
  /**
   * If set, the key shows a message while a sheet is open: "Paste a list is open. Press Esc first." If a function
   * returns true, no message appears.
   */
  readonly isForPanel?: true | ((app: AppModel) => boolean);
  /**
   * Action of the shortcut. Missing if the shortcut does nothing except to prevent the panel's web page from handling
   * the key.
   */
  readonly run?: (scene: KeyScene) => void;
}

/** Shortcuts of one part of the panel, such as the quote pane. */
export interface KeyLayer {
  /** Condition for all shortcuts of the layer. */
  readonly when?: (scene: KeyScene) => boolean;
  readonly rows: readonly PanelKey[];
  /** Decides who gets a key for which this layer has no shortcut. By default, the next layers are tried. */
  readonly rest?: (key: KeyPress) => "page" | "nobody" | "below";
}

/** Runs the first shortcut that matches the key. Returns true if the page must not get the key. */
export function runKey(layers: readonly KeyLayer[], key: KeyPress, scene: KeyScene): boolean {
  const pressed = chord(key);
  const counts = ({ when }: KeyLayer | PanelKey) => when?.(scene) ?? true;
  const isPressed = ({ keys }: PanelKey) => (typeof keys === "string" ? keys === pressed : keys(key));
  for (const { rows, rest } of layers.filter(counts)) {
    const row = rows.find(each => isPressed(each) && counts(each));
    if (row && !(row.once && key.repeat)) runRow(row, scene);
    const taker = row ? "nobody" : (rest?.(key) ?? "below");
    if (taker !== "below") return taker === "nobody";
  }
  return false;
}

/** Runs a shortcut. Moves the focus first if needed, because a later move would make `run` ignore pending responses. */
function runRow({ usesResult, isForPanel, run }: PanelKey, scene: KeyScene): void {
  const { search } = scene.app;
  if (usesResult || isForPanel) search.records.holdSelection();
  if (usesResult && scene.focus.search && search.records.selectedID !== null) search.requestFocus();
  run?.(scene);
}
