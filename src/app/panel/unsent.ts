import { type UnsentTexts, unsentName } from "../../core/panel/unsentTexts";
import type { Comeback } from "../feature";

/** Of more the oldest goes: nobody comes back to it. */
const MOST = 200;

/**
 * What somebody has typed in a form of the page and not sent. It is kept here by its place, since a form goes with its
 * pane, with the sign-in and with the page. Sending it or giving it up ends it.
 */
export class Unsent {
  texts: UnsentTexts = {};

  constructor(private readonly notify: () => void) {}

  get heldWork(): readonly string[] {
    return Object.keys(this.texts).flatMap(place => unsentName(place) ?? []);
  }

  keep(place: string, text: string): void {
    if (text === (this.texts[place] ?? "")) return;
    const others = Object.entries(this.texts).filter(([each]) => each !== place);
    const all = text === "" ? others : [...others, [place, text] as const];
    this.texts = Object.fromEntries(all.slice(-MOST));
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
