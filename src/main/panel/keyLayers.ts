import type { AppModel } from "../../app/appModel";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { chord, type KeyPress } from "../../core/bridge/keys";
import type { PanelWishes } from "../shell/appWindows";

/** The panel at the moment of a key. */
export interface KeyScene {
  readonly app: AppModel;
  readonly windows: PanelWishes;
  readonly focus: FieldReport;
  /** Something has to be answered first, so the page's own shortcuts must not run. */
  readonly isBlocked: boolean;
}

export interface PanelKey {
  /** With exactly these modifiers, as `chord` writes them. A function for keys that go by their letter. */
  readonly keys: string | ((key: KeyPress) => boolean);
  /** Otherwise the rows below are asked. */
  readonly when?: (scene: KeyScene) => boolean;
  /** A held key runs once. Its repeats are still kept from the page. */
  readonly once?: true;
  /** It does something with the selected result. What is typed next is another search. */
  readonly usesResult?: true;
  /**
   * It opens or copies something else than a sheet that somebody is at, which holds it back and says so. A function tells
   * whether that very thing is open already.
   */
  readonly isForPanel?: true | ((app: AppModel) => boolean);
  /** Without it the key is only kept from the page. */
  readonly run?: (scene: KeyScene) => void;
}

/** The keys of one thing that the panel shows. */
export interface KeyLayer {
  /** Otherwise the whole layer is passed over. */
  readonly when?: (scene: KeyScene) => boolean;
  readonly rows: readonly PanelKey[];
  /** Who gets a key that no row takes. Without it the layers below do. */
  readonly rest?: (key: KeyPress) => "page" | "nobody" | "below";
}

/** The first row that takes a key ends it; what none takes is the page's. True keeps the key from the page. */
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

/** The search is ended first: an answer that comes later has to find the person where they were after the key. */
function runRow({ usesResult, isForPanel, run }: PanelKey, scene: KeyScene): void {
  const { search } = scene.app;
  if (usesResult || isForPanel) search.records.holdSelection();
  if (usesResult && scene.focus.search && search.records.selectedID !== null) search.requestFocus();
  run?.(scene);
}
