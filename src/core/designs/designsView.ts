/** The designs in the Plandrel that belong to a quote. */
export interface DesignsSection {
  readonly loading: boolean;
  readonly canRefresh: boolean;
  /** Why they can't be listed now. */
  readonly setupMessage: string | null;
  readonly rows: readonly DesignRow[];
  /** Said in place of the rows once it is known that there are none. */
  readonly empty: string | null;
  /** What went wrong last. */
  readonly notice: string | null;
}

export interface DesignRow {
  readonly id: string;
  readonly name: string;
  /** What tells it from the others, whose names may be the same. */
  readonly whose: string;
  readonly details: string;
}

/** Both are for the quote that the panel shows when they arrive. */
export interface DesignsIntents {
  refreshDesigns(): void;
  openLinkedDesign(id: string): void;
}
