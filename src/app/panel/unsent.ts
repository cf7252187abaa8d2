import { type UnsentTexts, unsentName } from "../../core/panel/unsentTexts";
import type { Comeback } from "../feature";

/** Maximum number of stored texts. The oldest is dropped first. */
const MOST_TEXTS = 200;

/** Text that was typed in a form but not sent. Stored here so that it survives if the form closes or the page reloads. */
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
    this.texts = Object.fromEntries(all.slice(-MOST_TEXTS));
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
