import type { AppModel } from "../appModel";
import type { Comeback, Feature } from "../feature";
import { KeptWork } from "../plandrel/keptWork";

interface Named extends Comeback {
  readonly heldWork: readonly string[];
}

/**
 * Stores unfinished work when the app switches to other records, such as the demo's. When the user returns, reopens it
 * one sheet at a time.
 */
export class Comebacks {
  private readonly kept: KeptWork<readonly Named[]>;
  private waiting: readonly Named[] = [];
  /** Saves text that the user is still typing on the page, before the models are reset. Set by the panel's window. */
  onLeaving = (): void => {};
  /**
   * True while a sheet or form is open that reopened by itself. Its text fields don't take the focus, because the user
   * may be typing.
   */
  isBack = false;
  private isBringing = false;

  constructor(private readonly app: Pick<AppModel, "connection" | "covers">) {
    this.kept = new KeptWork(app.connection);
  }

  get heldWork(): readonly string[] {
    return [...this.waiting, ...this.kept.waiting.flat()].flatMap(each => each.heldWork);
  }

  get meanwhile(): readonly string[] {
    return this.kept.waiting.flat().flatMap(each => each.meanwhile ?? []);
  }

  /** Stores the unfinished work of all models. Called before they are reset. */
  put(features: readonly Feature[]): void {
    this.onLeaving();
    const found = features.flatMap(feature => {
      const { heldWork = [] } = feature;
      const comeback = feature.putAside?.();
      return comeback ? [{ ...comeback, heldWork }] : [];
    });
    const all = [...this.waiting, ...found];
    this.kept.put(all.length > 0 ? all : null);
    this.waiting = [];
  }

  /**
   * Restores the work that was unfinished when the app switched to other records. Sheets and forms are reopened later,
   * by `follow`.
   */
  takeBack(): void {
    const all = this.kept.takeBack() ?? [];
    this.waiting = all.filter(({ overPanel }) => overPanel);
    for (const { bring, overPanel } of all) if (!overPanel) bring();
  }

  /** Reopens the user's unfinished sheets and forms one at a time, for example after a new sign-in. */
  follow(): void {
    const { covers } = this.app;
    if (this.isBringing) return;
    this.isBringing = true;
    try {
      while (this.waiting.length > 0 && !covers.needPanel) {
        const [next, ...others] = this.waiting;
        this.waiting = others;
        next?.bring();
        this.isBack = true;
      }
    } finally {
      this.isBringing = false;
    }
    this.isBack &&= covers.blocksPanelShortcuts;
  }

  /** Deletes the unfinished work that was kept for the user's next sign-in. Called when the user chooses to sign out. */
  forget(): void {
    this.kept.forget();
  }
}
