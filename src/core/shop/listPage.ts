/** Loaded rows of a list, newest first. May contain several pages. */
export interface ListPage {
  readonly rows: readonly { readonly id: string }[];
  /** Cursor for requesting the next page. Null on the last page. */
  readonly next: string | null;
}

/**
 * Loads the next page and adds it to `shown`. If the page has no new rows, loads further pages, up to `requests` in
 * total.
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

/** Joins two pages without duplicates. New sales may have moved older ones from the first page to the second. */
function joined<Page extends ListPage>(shown: Page | null, page: Page): Page {
  if (!shown) return page;
  const ids = new Set(shown.rows.map(({ id }) => id));
  return { ...page, rows: [...shown.rows, ...page.rows.filter(({ id }) => !ids.has(id))] };
}
