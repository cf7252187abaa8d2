import type { AppModel } from "../appModel";

/** Anything that a model opens over the panel, such as a sheet or an editor. Counts as open before the page has drawn it. */
export interface Cover {
  /** Name in messages such as "Paste a list is open. Press Esc first." */
  readonly name: string;
  readonly isOpen: (app: AppModel) => boolean;
  /**
   * Closes a sheet of the composer, when the user agrees to replace the quote. Such a sheet is hidden with the
   * composer, and then blocks no keys.
   */
  readonly end?: (app: AppModel) => void;
  /**
   * A sheet blocks links, AI assistants and shortcuts. A form, such as an editor, blocks AI assistants and shortcuts. A
   * glance blocks nothing.
   */
  readonly kind: "sheet" | "form" | "glance";
  /** Closes the cover when the user opens something else. Missing if the cover may hold unsaved work. */
  readonly makeWay?: (app: AppModel) => void;
  /** "page" if the page handles all keys while the cover is open. "main" if the main process has shortcuts for the cover. */
  readonly keys: "page" | "main";
}

const SHEET = { kind: "sheet", keys: "page" } as const;
const FORM = { kind: "form", keys: "page" } as const;

/** If several covers are open, messages name the first in this list. */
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

/** Lets a test list every text field that opens over the panel. */
export type CoverName = keyof typeof COVERS;

/** Finds out what the open sheets and forms block, such as shortcuts and AI assistants. */
export class Covers {
  /**
   * True while the user types or clicks in the panel, or has a sheet open that only the page knows. Set by the panel's
   * window.
   */
  isPageInUse = (): boolean => false;

  constructor(
    private readonly app: AppModel,
    private readonly all: readonly Cover[] = Object.values(COVERS),
  ) {}

  /** Includes a sheet that is hidden with the composer. No second sheet opens meanwhile. */
  get hasOpenSheet(): boolean {
    return this.all.some(({ kind, isOpen }) => kind === "sheet" && isOpen(this.app));
  }

  /** Name of what the user has to finish before an AI assistant may change the panel. Null if nothing is open. */
  get toFinish(): string | null {
    const first = this.all.find(cover =>
      cover.kind === "sheet" ? cover.isOpen(this.app) : cover.kind === "form" && this.isInSight(cover),
    );
    return first?.name ?? null;
  }

  get hasSheetInSight(): boolean {
    return this.inSight.some(({ kind }) => kind === "sheet");
  }

  /** "A sheet" if only the page knows what is open. */
  get nameInSight(): string {
    return this.inSight[0]?.name ?? "A sheet";
  }

  /** Closes everything over the panel that holds no unsaved work. Returns true if there was anything to close. */
  makeWay(): boolean {
    const idle = this.inSight.filter(({ makeWay }) => makeWay);
    for (const { makeWay } of idle) makeWay?.(this.app);
    return idle.length > 0;
  }

  /** Names of the sheets that close with the quote, even if hidden: "Paste a list". Empty if there are none. */
  get goingWithQuote(): string {
    return [...new Set(this.ofQuote.map(({ name }) => name))].join(" and ");
  }

  endWithQuote(): void {
    for (const { end } of this.ofQuote) end?.(this.app);
  }

  /**
   * While true, nothing may open in the panel without the user's request. Also true while a refund is edited, which
   * covers nothing.
   */
  get needPanel(): boolean {
    return this.blocksPanelShortcuts || this.app.refunds.isEditing;
  }

  /** True if everything visible over the panel belongs to the composer, and is hidden and shown with it. */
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
