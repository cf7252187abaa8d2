import type { CatalogGroup, ListCatalog } from "../catalog/listCatalog";

/** No reading has more candidates. */
export const CHOICE_LIMIT = 6;

/** What every reader is handed: one record for all parts of a list. */
export interface ListContext {
  readonly catalog: ListCatalog;
  /** The one that the list is read in. */
  readonly productLine: string | null;
  /** Offered first where that is open. */
  readonly likelyLine: string | null;
}

/**
 * "exact" names one item, and "likely" was read to one by a rule that its note gives. With "choose" the person picks
 * among the candidates; with "unmatched" they are only suggestions, and there may be none.
 */
export type ListStatus = "exact" | "likely" | "choose" | "unmatched";

/** One item that a part of a list names. */
export interface ListReading {
  /** A count that was read together with the item. */
  readonly quantity: number | null;
  readonly status: ListStatus;
  /** The first is the one proposed. */
  readonly candidates: readonly CatalogGroup[];
  readonly note: string | null;
  /** The text named a whole SKU, with its product line. */
  readonly lined: boolean;
  /** The catalog lacks the size that was asked for, and the candidates are only the nearest. */
  readonly sizeMissing: boolean;
  /** Why the part's count has to be checked. The readers of items leave it null. */
  readonly quantityDoubt: string | null;
}

export type Readings = readonly ListReading[];

export function isSure({ status }: Pick<ListReading, "status">): boolean {
  return status === "exact" || status === "likely";
}

export function listReading(status: ListStatus, groups: readonly CatalogGroup[], note: string | null): ListReading {
  const candidates = groups.slice(0, CHOICE_LIMIT);
  return { quantity: null, status, candidates, note, lined: false, sizeMissing: false, quantityDoubt: null };
}
