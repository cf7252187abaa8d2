import type { HelpTopic } from "./helpTopic";

/** All that the Help window's page draws. */
export interface HelpWindowState {
  readonly window: "help";
  readonly query: string;
  readonly results: readonly HelpRow[];
  readonly selected: HelpArticle | null;
  /** Grows with each wish to put the focus into the search field. */
  readonly focusRequest: number;
  /** Somebody has typed in the search since then, and types on. */
  readonly typesOn: boolean;
}

export interface HelpRow extends Pick<HelpTopic, "id" | "title" | "summary" | "symbol"> {
  readonly selected: boolean;
  /** The group that begins with it. A search's results have none. */
  readonly heading: string | null;
}

export type HelpArticle = Omit<HelpTopic, "keywords">;

export interface HelpIntents {
  setQuery(text: string): void;
  select(topicID: string): void;
  startTour(): void;
  openChatGPT(): void;
}
