import type { SearchMode } from "../../core/panel/searchMode";

/** What the panel searches, and what is typed there. */
export class SearchModel {
  mode: SearchMode = "items";
  /** Grows with each wish to put the focus into the search field. */
  focusRequest = 0;
  private text = "";

  constructor(private readonly notify: () => void) {}

  get query(): string {
    return this.text;
  }

  set query(text: string) {
    this.text = text;
    this.notify();
  }

  switchMode(mode: SearchMode): void {
    this.mode = mode;
    this.requestFocus();
  }

  requestFocus(): void {
    this.focusRequest += 1;
    this.notify();
  }
}
