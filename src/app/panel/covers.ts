import type { AppModel } from "../appModel";

/** Sheet, form or other view that opens over the panel. `isOpen` is true even before the page has drawn it. */
export interface Cover {
  /** Name in messages such as "Paste a list is open. Press Esc first." */
  readonly name: string;
  readonly isOpen: (app: AppModel) => boolean;
  /**
   * Closes a sheet that belongs to the quote, such as "Paste a list", when the user replaces the quote. Missing for
   * other sheets.
   */
  readonly end?: (app: AppModel) => void;
  /**
   * A sheet blocks shortcuts, AI assistants and links to the app. A form still allows links. A glance, such as Quick
   * Look, blocks nothing.
   */
  readonly kind: "sheet" | "form" | "glance";
  /** Closes this sheet or form when the user opens something else. Missing if it may contain unsaved work. */
  readonly makeWay?: (app: AppModel) => void;
  /**
   * "page" if the page handles all keys while this sheet or form is open. "main" if the main process handles some of
   * them.
   */
  readonly keys: "page" | "main";
}

const SHEET = { kind: "sheet", keys: "page" } as const;
const FORM = { kind: "form", keys: "page" } as const;

/**
 * Sheets, forms and views that the app's models can open over the panel. If several are open, messages name the first
 * in this list.
 */
const COVERS = {
  tour: {
    name: "The tour",
    isOpen: ({ tour }) => tour.isShown,
    makeWay: ({ tour }) => tour.finishTour(),
    kind: "form",
    keys: "main",
  },
  palette: {
    name: "The command palette",
    isOpen: ({ palette }) => palette.isOpen,
    makeWay: ({ palette }) => palette.close(),
    ...SHEET,
  },
  trim: { name: "Toe kick & molding", isOpen: ({ trim }) => trim.isOpen, end: ({ trim }) => trim.close(), ...SHEET },
  replace: {
    name: "Replace lines",
    isOpen: ({ replace }) => replace.isOpen,
    end: ({ replace }) => replace.close(),
    ...SHEET,
  },
  customerEditor: { name: "Edit customer", isOpen: ({ editors }) => editors.current.customer.isOpen, ...FORM },
  import: {
    name: "Import a quote",
    isOpen: ({ pasting }) => pasting.has("import"),
    end: ({ pasting }) => pasting.close(),
    ...SHEET,
  },
  list: {
    name: "Paste a list",
    isOpen: ({ list, pasting }) => list.isOpen || pasting.has("list"),
    end({ list, pasting, assistantQuotes }) {
      list.cancel();
      pasting.close();
      assistantQuotes.reset();
    },
    ...SHEET,
  },
  describe: {
    name: "Describe a quote",
    isOpen: ({ drafting }) => drafting.isOpen,
    end: ({ drafting }) => drafting.close(),
    ...SHEET,
  },
  salesOrders: { name: "Sales orders", isOpen: ({ salesOrders }) => salesOrders.pipeline.isOpen, ...SHEET },
  pickups: {
    name: "Pickups",
    isOpen: ({ pickups }) => pickups.schedule.isOpen,
    makeWay: ({ pickups }) => pickups.close(),
    ...SHEET,
  },
  message: { name: "An email or text", isOpen: ({ messages }) => messages.form !== null, ...SHEET },
  itemEditor: { name: "Edit item", isOpen: ({ editors }) => editors.current.item.isOpen, ...FORM },
  packageEditor: { name: "Edit package", isOpen: ({ editors }) => editors.current.package.isOpen, ...FORM },
  editor: { name: "An editor", isOpen: ({ editors }) => editors.open !== null, ...FORM },
  picture: { name: "A sheet", isOpen: ({ quotePictures }) => quotePictures.isOpen, ...SHEET },
  pdf: { name: "A sheet", isOpen: ({ pdf }) => pdf.isOpen, makeWay: ({ pdf }) => pdf.close(), ...SHEET },
  package: { name: "A sheet", isOpen: ({ quotePackage }) => quotePackage.isOpen, ...SHEET },
  handOff: {
    name: "Import a quote",
    isOpen: ({ assistantQuotes }) => assistantQuotes.review?.kind === "import",
    end: ({ assistantQuotes }) => assistantQuotes.reset(),
    ...FORM,
  },
  checkouts: {
    name: "A sheet",
    isOpen: ({ checkouts }) => checkouts.list.isOpen,
    makeWay: ({ checkouts }) => checkouts.list.close(),
    ...SHEET,
  },
  squareSales: {
    name: "A sheet",
    isOpen: ({ squareSales }) => squareSales.isOpen || squareSales.claimFor !== null,
    ...SHEET,
  },
  shopifyOrders: {
    name: "A sheet",
    isOpen: ({ shopifyOrders }) => shopifyOrders.list.isOpen,
    makeWay: ({ shopifyOrders }) => shopifyOrders.list.close(),
    ...SHEET,
  },
  salesHistory: {
    name: "A sheet",
    isOpen: ({ salesHistory }) => salesHistory.list.isOpen,
    makeWay: ({ salesHistory }) => salesHistory.list.close(),
    ...SHEET,
  },
  quickLook: {
    name: "Quick Look",
    isOpen: ({ quickLook }) => quickLook.isOpen,
    makeWay: ({ quickLook }) => quickLook.close(),
    kind: "glance",
    keys: "main",
  },
} satisfies { readonly [name: string]: Cover };

/** Name of a sheet or form in `COVERS`. Exported for a test that types into the text fields of each. */
export type CoverName = keyof typeof COVERS;

/** Knows which sheets and forms are open over the panel, and whether they block shortcuts or AI assistants. */
export class Covers {
  /**
   * True while the user types or clicks in the panel, or while the page reports an open sheet. Set by the panel's
   * window.
   */
  isPageInUse = (): boolean => false;

  constructor(
    private readonly app: AppModel,
    private readonly all: readonly Cover[] = Object.values(COVERS),
  ) {}

  /**
   * True if a sheet is open, even if it is hidden together with the quote pane. The quote's other sheets can't be
   * opened then.
   */
  get hasOpenSheet(): boolean {
    return this.all.some(({ kind, isOpen }) => kind === "sheet" && isOpen(this.app));
  }

  /**
   * Name of the sheet or form that the user has to finish before an AI assistant may change the panel. Null if none is
   * open.
   */
  get toFinish(): string | null {
    const first = this.all.find(cover =>
      cover.kind === "sheet" ? cover.isOpen(this.app) : cover.kind === "form" && this.isInSight(cover),
    );
    return first?.name ?? null;
  }

  get hasSheetInSight(): boolean {
    return this.inSight.some(({ kind }) => kind === "sheet");
  }

  /** Name of the visible sheet or form, for messages. "A sheet" if the page opened it without telling the models. */
  get nameInSight(): string {
    return this.inSight[0]?.name ?? "A sheet";
  }

  /** Closes everything over the panel that holds no unsaved work. Returns true if there was anything to close. */
  makeWay(): boolean {
    const idle = this.inSight.filter(({ makeWay }) => makeWay);
    for (const { makeWay } of idle) makeWay?.(this.app);
    return idle.length > 0;
  }

  /** Names of the open sheets that close if the user replaces the quote, such as "Paste a list". Empty if there are none. */
  get goingWithQuote(): string {
    return [...new Set(this.ofQuote.map(({ name }) => name))].join(" and ");
  }

  endWithQuote(): void {
    for (const { end } of this.ofQuote) end?.(this.app);
  }

  /** True while the user works in a sheet, a form or a refund. Nothing may then open in the panel without their request. */
  get needPanel(): boolean {
    return this.blocksPanelShortcuts || this.app.refunds.isEditing;
  }

  /**
   * True if sheets are open over the panel and all of them belong to the quote, so that hiding the quote pane hides
   * them too.
   */
  get goWithComposer(): boolean {
    return this.inSight.length > 0 && this.inSight.every(({ end }) => end);
  }

  get blocksPanelShortcuts(): boolean {
    return this.inSight.some(({ kind }) => kind !== "glance");
  }

  get pageHasKeys(): boolean {
    return this.inSight.some(({ keys }) => keys === "page");
  }

  private get ofQuote(): readonly Cover[] {
    return this.all.filter(({ end, isOpen }) => end && isOpen(this.app));
  }

  private get inSight(): readonly Cover[] {
    return this.all.filter(cover => this.isInSight(cover));
  }

  private isInSight({ isOpen, end }: Cover): boolean {
    return isOpen(this.app) && (!end || this.app.quote.isPresented);
  }
}
