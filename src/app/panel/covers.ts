import type { AppModel } from "../appModel";

/** Something that a model opens over the panel. It counts from that moment, before the page has drawn it. */
export interface Cover {
  /** What an assistant is told that the person has to finish, and the person that it closes with the quote. */
  readonly name: string;
  readonly isOpen: (app: AppModel) => boolean;
  /**
   * For one that the composer has opened: closes it with the quote, once somebody has agreed to another one. Such a cover is
   * out of sight with the composer, and then holds back no key.
   */
  readonly end?: (app: AppModel) => void;
  /**
   * A sheet has to be finished before a link or an assistant may change what the panel shows. A form, such as an editor,
   * only holds back the panel's shortcuts. A glance holds back nothing.
   */
  readonly kind: "sheet" | "form" | "glance";
  /** Closes it, where it holds nobody's work, for what the person asks for next. */
  readonly makeWay?: (app: AppModel) => void;
  /** The page has all keys, or the main process goes on asking its table, in which the cover has a layer. */
  readonly keys: "page" | "main";
}

const SHEET = { kind: "sheet", keys: "page" } as const;
const FORM = { kind: "form", keys: "page" } as const;

/** Of several that are open the first has its name told. */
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

/** Whatever somebody can write in belongs to one of them or to a pane. */
export type CoverName = keyof typeof COVERS;

/** What follows from all that is open over the panel. */
export class Covers {
  /** Somebody types or clicks in the panel, or is at a question or a form that only the page knows of. */
  isPageInUse = (): boolean => false;

  constructor(
    private readonly app: AppModel,
    private readonly all: readonly Cover[] = Object.values(COVERS),
  ) {}

  /** Also one that waits under the hidden composer. No other opens beside it. */
  get hasOpenSheet(): boolean {
    return this.all.some(({ kind, isOpen }) => kind === "sheet" && isOpen(this.app));
  }

  /** What has to be finished before an assistant may change what the panel shows, or null. */
  get toFinish(): string | null {
    const first = this.all.find(cover =>
      cover.kind === "sheet" ? cover.isOpen(this.app) : cover.kind === "form" && this.isInSight(cover),
    );
    return first?.name ?? null;
  }

  get hasSheetInSight(): boolean {
    return this.inSight.some(({ kind }) => kind === "sheet");
  }

  /** Of some sheets only the page knows. */
  get nameInSight(): string {
    return this.inSight[0]?.name ?? "A sheet";
  }

  /** Closes all that lies over the panel and holds nobody's work. True: there was some. */
  makeWay(): boolean {
    const idle = this.inSight.filter(({ makeWay }) => makeWay);
    for (const { makeWay } of idle) makeWay?.(this.app);
    return idle.length > 0;
  }

  /** What closes with the quote, in sight or not: "Paste a list". Empty if there is nothing. */
  get goingWithQuote(): string {
    return [...new Set(this.ofQuote.map(({ name }) => name))].join(" and ");
  }

  endWithQuote(): void {
    for (const { end } of this.ofQuote) end?.(this.app);
  }

  /** Nothing may come up in the panel unasked. A refund covers nothing, but somebody is at it. */
  get needPanel(): boolean {
    return this.blocksPanelShortcuts || this.app.refunds.isEditing;
  }

  /** All that is in sight belongs to the composer, and comes back with it. */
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
