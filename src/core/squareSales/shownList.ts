import type { SquarePage } from "./squareRoutes";

/** A row as the end of a write has shown it, or null when that took it off the list. */
interface WrittenRow<Row> {
  readonly row: Row | null;
  readonly place: number;
}

/**
 * One of the service's lists as a person sees it. A list that began to be read before a claim had ended doesn't know of it,
 * and must not offer the sale again. So writes and reads have places: each takes a new one, which is greater than all before
 * it, a read when it begins and a write when it ends.
 */
export interface ShownList<Row> extends SquarePage<Row> {
  /** The place of the read that brought its first page. What began before that comes too late. */
  readonly began: number;
  readonly written: ReadonlyMap<string, WrittenRow<Row>>;
}

type Named = { readonly id: string };

const NONE = { rows: [], next: null, began: 0, written: new Map() };

export const ShownList = {
  none: NONE as ShownList<never>,

  /** Its first page has come. */
  isRead: ({ began }: Pick<ShownList<never>, "began">): boolean => began > 0,

  /** Read anew, from the first page. */
  withPage<Row extends Named>(list: ShownList<Row>, page: SquarePage<Row>, began: number): ShownList<Row> {
    if (began < list.began) return list;
    const written = new Map([...list.written].filter(([, { place }]) => place >= began));
    return ShownList.withMore({ rows: [], next: null, began, written }, page, began);
  },

  /** With the page that comes after those that are there. A sale made meanwhile moves all others down, so some come twice. */
  withMore<Row extends Named>(list: ShownList<Row>, page: SquarePage<Row>, began: number): ShownList<Row> {
    if (began < list.began) return list;
    const rows = new Map([...list.rows, ...page.rows].map(row => [row.id, row]));
    return { ...list, rows: corrected([...rows.values()], list.written, began), next: page.next };
  },

  /** `row` is null when it isn't for this list any more. Nothing is added. */
  withWritten<Row extends Named>(list: ShownList<Row>, id: string, row: Row | null, place: number): ShownList<Row> {
    const written = new Map(list.written).set(id, { row, place });
    return { ...list, rows: corrected(list.rows, written, place), written };
  },
};

/** The rows with what was written since a place. */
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
