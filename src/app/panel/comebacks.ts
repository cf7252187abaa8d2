import type { AppModel } from "../appModel";
import type { Comeback, Feature } from "../feature";
import { KeptWork } from "../plandrel/keptWork";

interface Named extends Comeback {
  readonly heldWork: readonly string[];
}

/**
 * What somebody was at when the app left the company's records, as after a sign-in that has ended or into the demo. It comes
 * back to the same person, one thing after the other, and never over something that they have open by then.
 */
export class Comebacks {
  private readonly kept: KeptWork<readonly Named[]>;
  private waiting: readonly Named[] = [];
  /** Brings what the page has and nobody else. */
  onLeaving = (): void => {};
  /** What lies over the panel is there by itself. Somebody may be typing something else at that moment. */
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

  /** Before all is reset. */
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

  /** Once the app works with an organization. */
  takeBack(): void {
    const all = this.kept.takeBack() ?? [];
    this.waiting = all.filter(({ overPanel }) => overPanel);
    for (const { bring, overPanel } of all) if (!overPanel) bring();
  }

  /** After every change of any model, also of one that a comeback makes itself. */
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

  /** Somebody signs out. */
  forget(): void {
    this.kept.forget();
  }
}
