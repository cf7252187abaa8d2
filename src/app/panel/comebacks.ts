import type { AppModel } from "../appModel";
import type { Comeback, Feature } from "../feature";
import { KeptWork } from "../plandrel/keptWork";

interface Named extends Comeback {
  readonly heldWork: readonly string[];
}

/**
 * Stores unfinished work when the app leaves the company's records, because the sign-in ended or the demo began.
 * Reopens it for the same user, one sheet at a time, and never over other open work.
 */
export class Comebacks {
  private readonly kept: KeptWork<readonly Named[]>;
  private waiting: readonly Named[] = [];
  /** Set by the panel's window. Saves text that the user is still typing on the page. */
  onLeaving = (): void => {};
  /**
   * True while reopened work covers the panel. Its fields take no letters at first, since the user may be typing
   * something else.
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

  /** Collects the unfinished work of all models, before they are reset. */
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

  /** Called when the app works with an organization again. Work that would cover the panel waits for `follow`. */
  takeBack(): void {
    const all = this.kept.takeBack() ?? [];
    this.waiting = all.filter(({ overPanel }) => overPanel);
    for (const { bring, overPanel } of all) if (!overPanel) bring();
  }

  /** Called after every change of any model, even one that reopening work causes. */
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

  /** Called on Sign out. */
  forget(): void {
    this.kept.forget();
  }
}
