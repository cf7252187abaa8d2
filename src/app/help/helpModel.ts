import { HELP_TOPICS, HelpLibrary } from "../../core/help/helpLibrary";
import type { HelpTopic } from "../../core/help/helpTopic";

/** Search text and selected topic of the Help window. Both are kept when the window is closed. */
export class HelpModel {
  results = HELP_TOPICS;
  /** Increases each time the search field should get the focus. */
  focusRequest = 0;
  /** True if the user has typed since `focusRequest` last changed. The page then doesn't select the search text. */
  typesOn = false;
  private selectedID: string | null = HELP_TOPICS[0]?.id ?? null;
  private picked = false;
  private queryText = "";

  constructor(private readonly notify: () => void) {}

  get query(): string {
    return this.queryText;
  }

  /**
   * Searches the topics and selects the best match. If the user picks another result, it stays selected as long as it
   * matches.
   */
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

  /** Selects a topic further down, or further up if `rows` is negative. Stops at the first and last topic. */
  moveSelection(rows: number): void {
    const row = this.results.findIndex(({ id }) => id === this.selectedID) + rows;
    const topic = this.results[Math.max(0, Math.min(row, this.results.length - 1))];
    if (topic) this.select(topic.id);
  }

  /** Returns false if the search was already empty. */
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
