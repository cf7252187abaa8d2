import type { SquarePage } from "./squareRoutes";

/** New version of a row after a change on the service. `row` is null if the change removed it from the list. */
interface WrittenRow<Row> {
  readonly row: Row | null;
  readonly place: number;
}

/**
 * List from the service, as shown to the user. Changes are numbered, so that a late response can't bring back a removed
 * row.
 */
export interface ShownList<Row> extends SquarePage<Row> {
  /** Sequence number of the request that loaded the first page. Responses to earlier requests are ignored. */
  readonly began: number;
  readonly written: ReadonlyMap<string, WrittenRow<Row>>;
}

type Named = { readonly id: string };

const NONE = { rows: [], next: null, began: 0, written: new Map() };

export const ShownList = {
  none: NONE as ShownList<never>,

  /** True once the first page has loaded. Until then, `began` is 0. */
  isRead: ({ began }: Pick<ShownList<never>, "began">): boolean => began > 0,

  /** Replaces the list with a newly loaded first page. */
  withPage<Row extends Named>(list: ShownList<Row>, page: SquarePage<Row>, began: number): ShownList<Row> {
    if (began < list.began) return list;
    const written = new Map([...list.written].filter(([, { place }]) => place >= began));
    return ShownList.withMore({ rows: [], next: null, began, written }, page, began);
  },

  /** Appends the next page without duplicates, because new sales move older ones to later pages. */
  withMore<Row extends Named>(list: ShownList<Row>, page: SquarePage<Row>, began: number): ShownList<Row> {
    if (began < list.began) return list;
    const rows = new Map([...list.rows, ...page.rows].map(row => [row.id, row]));
    return { ...list, rows: corrected([...rows.values()], list.written, began), next: page.next };
  },

  /**
   * Replaces a row after a change on the service, or removes it if `row` is null. Never adds a row. `place` is the
   * change's sequence number.
   */
  withWritten<Row extends Named>(list: ShownList<Row>, id: string, row: Row | null, place: number): ShownList<Row> {
    const written = new Map(list.written).set(id, { row, place });
    return { ...list, rows: corrected(list.rows, written, place), written };
  },
};

/** Updates the rows with all changes made since the sequence number `since`. */
function corrected<Row extends Named>(
  rows: readonly Row[],
  written: ShownList<Row>["written"],
  since: number,
): readonly Row[] {
  return rows.flatMap(row => {
    const known = written.get(row.id);
    return known && known.place >= since ? (known.row ?? []) : row;
  });
}
