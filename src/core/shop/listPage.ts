/** Loaded part of a list, newest rows first: one page, or several joined. */
export interface ListPage {
  readonly rows: readonly { readonly id: string }[];
  /** Cursor for requesting the next page. Null on the last page. */
  readonly next: string | null;
}

/**
 * Loads the page after `shown`, or the first page, and returns all rows as one page. Continues while pages bring no new
 * rows, with at most `requests` requests.
 */
export async function readOn<Page extends ListPage>(
  shown: Page | null,
  read: (after: string | null) => Promise<Page>,
  requests = 1,
): Promise<Page> {
  const page = joined(shown, await read(shown?.next ?? null));
  const isOver = page.next === null || page.rows.length > (shown?.rows.length ?? 0) || requests <= 1;
  return isOver ? page : readOn(page, read, requests - 1);
}

/** Removes duplicates, because new sales move older ones to the next page. */
function joined<Page extends ListPage>(shown: Page | null, page: Page): Page {
  if (!shown) return page;
  const ids = new Set(shown.rows.map(({ id }) => id));
  return { ...page, rows: [...shown.rows, ...page.rows.filter(({ id }) => !ids.has(id))] };
}
