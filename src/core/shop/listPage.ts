/** A page of a list that the service gives newest first, or several pages as one. */
export interface ListPage {
  readonly rows: readonly { readonly id: string }[];
  /** With it the next page is asked for. Null at the end. */
  readonly next: string | null;
}

/**
 * Reads the page after those that are there, or the first, and gives all as one. While pages bring nothing new it reads on,
 * with `requests` at most.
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

/** A sale made meanwhile moves all others down, so that a later page repeats some. */
function joined<Page extends ListPage>(shown: Page | null, page: Page): Page {
  if (!shown) return page;
  const ids = new Set(shown.rows.map(({ id }) => id));
  return { ...page, rows: [...shown.rows, ...page.rows.filter(({ id }) => !ids.has(id))] };
}
