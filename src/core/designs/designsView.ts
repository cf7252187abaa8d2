/** Section of the panel with the designs that belong to a quote. */
export interface DesignsSection {
  readonly loading: boolean;
  readonly canRefresh: boolean;
  /** Why designs can't be listed now. Null if they can. */
  readonly setupMessage: string | null;
  readonly rows: readonly DesignRow[];
  /** Message if the quote has no designs. Null if it has some, or if that isn't known. */
  readonly empty: string | null;
  /** Error message of the last load. Null if there is none. */
  readonly notice: string | null;
}

export interface DesignRow {
  readonly id: string;
  readonly name: string;
  /** Design's name and the date of its last change, for screen readers. Several designs may have the same name. */
  readonly distinctTitle: string;
  readonly details: string;
}

/** Actions for the designs of the quote that the panel shows. */
export interface DesignsIntents {
  refreshDesigns(): void;
  openLinkedDesign(id: string): void;
}
