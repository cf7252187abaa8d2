import { HELP_TOPICS, HelpLibrary } from "../../core/help/helpLibrary";
import type { HelpTopic } from "../../core/help/helpTopic";

/** What is searched and read in the Help window. It stays as it is while the window is closed. */
export class HelpModel {
  results = HELP_TOPICS;
  /** Grows with each wish to put the focus into the search field. */
  focusRequest = 0;
  /** Somebody has typed there since, and types on. */
  typesOn = false;
  private selectedID: string | null = HELP_TOPICS[0]?.id ?? null;
  private picked = false;
  private queryText = "";

  constructor(private readonly notify: () => void) {}

  get query(): string {
    return this.queryText;
  }

  /** The best match is shown, unless a topic that was picked in this search is still found. */
  set query(text: string) {
    const searches = text.trim() !== "";
    this.queryText = text;
    this.results = HelpLibrary.search(text);
    const kept = this.picked || !searches ? this.selected : null;
    this.picked = searches && kept !== null;
    this.selectedID = (kept ?? this.results[0])?.id ?? null;
    this.notify();
  }

  get selected(): HelpTopic | null {
    return this.results.find(({ id }) => id === this.selectedID) ?? null;
  }

  select(id: string | null): void {
    this.selectedID = id;
    this.picked = this.queryText.trim() !== "";
    this.notify();
  }

  /** Stops at the first topic and the last. */
  moveSelection(rows: number): void {
    const row = this.results.findIndex(({ id }) => id === this.selectedID) + rows;
    const topic = this.results[Math.max(0, Math.min(row, this.results.length - 1))];
    if (topic) this.select(topic.id);
  }

  /** False: there was no search. */
  clearQuery(): boolean {
    if (this.queryText === "") return false;
    this.query = "";
    return true;
  }

  type(text: string): void {
    this.typesOn = true;
    this.query = text;
  }

  requestFocus(): void {
    this.focusRequest += 1;
    this.typesOn = false;
    this.notify();
  }
}
