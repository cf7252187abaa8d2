import type { UnsentTexts } from "../../core/panel/unsentTexts";
import type { Comeback } from "../feature";
import { clock, isWithin } from "../http/runtime";

/** Of more the oldest goes: nobody comes back to it. */
const MOST = 200;
/** A form may be gone for good, so its text doesn't count as work for ever. In milliseconds. */
const DAY = 12 * 3_600_000;

/**
 * What somebody has typed in a form of the page and not sent. It is kept here by its place, since a form goes with its
 * pane, with the sign-in and with the page. Sending it or giving it up ends it.
 */
export class Unsent {
  texts: UnsentTexts = {};
  private typedAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly notify: () => void) {}

  /** Somebody may still come back to one. */
  get heldWork(): readonly string[] {
    return isWithin(this.typedAt, DAY) ? Object.values(this.texts).map(text => `“${text}”`) : [];
  }

  keep(place: string, text: string): void {
    if (text === (this.texts[place] ?? "")) return;
    const others = Object.entries(this.texts).filter(([each]) => each !== place);
    const all = text === "" ? others : [...others, [place, text] as const];
    this.texts = Object.fromEntries(all.slice(-MOST));
    this.typedAt = clock.now();
    this.notify();
  }

  putAside(): Comeback | null {
    const { texts } = this;
    if (Object.keys(texts).length === 0) return null;
    const bring = () => {
      this.texts = { ...texts, ...this.texts };
      this.notify();
    };
    return { overPanel: false, bring };
  }

  reset(): void {
    this.texts = {};
  }
}
