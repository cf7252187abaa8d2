/** Section of the panel with the designs that belong to a quote. */
export interface DesignsSection {
  readonly loading: boolean;
  readonly canRefresh: boolean;
  /** Why designs can't be listed now. Null if they can. */
  readonly setupMessage: string | null;
  readonly rows: readonly DesignRow[];
  /** Text for a quote without designs. Null if there are any, or while loading. */
  readonly empty: string | null;
  /** Error of the last load. Null if it succeeded. */
  readonly notice: string | null;
}

export interface DesignRow {
  readonly id: string;
  readonly name: string;
  /** Name and date of the last change, because several designs may have the same name. */
  readonly whose: string;
  readonly details: string;
}

/** Actions for the designs of the quote that the panel shows. */
export interface DesignsIntents {
  refreshDesigns(): void;
  openLinkedDesign(id: string): void;
}
