import type { HelpTopic } from "./helpTopic";

export interface HelpWindowState {
  readonly window: "help";
  readonly query: string;
  readonly results: readonly HelpRow[];
  readonly selected: HelpArticle | null;
  /** Increases each time the search field should get the focus. */
  readonly focusRequest: number;
  /** True if the user has typed since `focusRequest` last changed. The page then doesn't select the search text. */
  readonly typesOn: boolean;
}

export interface HelpRow extends Pick<HelpTopic, "id" | "title" | "summary" | "symbol"> {
  readonly selected: boolean;
  /** Title of the group that begins with this topic. Null for the group's other topics and in search results. */
  readonly heading: string | null;
}

export type HelpArticle = Omit<HelpTopic, "keywords">;

export interface HelpIntents {
  setQuery(text: string): void;
  select(topicID: string): void;
  startTour(): void;
  openChatGPT(): void;
}
