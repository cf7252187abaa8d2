/** A page of a list that the service gives newest first, or several pages as one. */
export interface ListPage {
  readonly rows: readonly { readonly id: string }[];
  /** With it the next page is asked for. Null at the end. */
  readonly next: string | null;
}

/**
 * What an open sheet has of a list that the service alone keeps. A closed sheet has none: each time it opens, the list is
 * read anew.
 */
export interface ServiceList<Page extends ListPage> {
  /** Says under which sign-in, organization and check of the account all this was read. Null while nothing can be. */
  readonly access: string | null;
  /** Null before the first page has come. */
  readonly page: Page | null;
  /** The number of the read under way. */
  readonly read: number | null;
  /** Why the last read failed. */
  readonly notice: string | null;
}

export const ServiceList = {
  /** As it opens, and to read it anew. */
  unread: <Page extends ListPage>(access: string | null): ServiceList<Page> => ({
    access,
    page: null,
    read: null,
    notice: null,
  }),

  /** Nobody sees what was read under another access. */
  under: <Page extends ListPage>(list: ServiceList<Page>, access: string | null): ServiceList<Page> =>
    list.access === access ? list : ServiceList.unread(access),

  /** The first page is to be read now. After a failure that is up to the person. */
  isDue: ({ access, page, read, notice }: ServiceList<ListPage>): boolean =>
    access !== null && page === null && read === null && notice === null,

  reading: <Page extends ListPage>(list: ServiceList<Page>, read: number): ServiceList<Page> => ({
    ...list,
    read,
    notice: null,
  }),

  /** `page` has all that is to be shown. Only the latest read changes anything. */
  answered: <Page extends ListPage>(list: ServiceList<Page>, read: number, page: Page): ServiceList<Page> =>
    list.read === read ? { ...list, page, read: null } : list,

  failed: <Page extends ListPage>(list: ServiceList<Page>, read: number, notice: string): ServiceList<Page> =>
    list.read === read ? { ...ServiceList.unread(list.access), notice } : list,
};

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
