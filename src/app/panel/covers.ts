import type { AppModel } from "../appModel";

/** Something that a model opens over the panel. It counts from that moment, before the page has drawn it. */
export interface Cover {
  readonly isOpen: (app: AppModel) => boolean;
  /** For one that stays open under a pane that is hidden. It then holds back no key. */
  readonly isInSight?: (app: AppModel) => boolean;
  /**
   * A sheet has to be finished before a link or an assistant may change what the panel shows. A form, such as an editor,
   * only holds back the panel's shortcuts. A glance holds back nothing.
   */
  readonly kind: "sheet" | "form" | "glance";
  /** The page has all keys, or the main process goes on asking its table, in which the cover has a layer. */
  readonly keys: "page" | "main";
}

const COVERS: readonly Cover[] = [
  { isOpen: ({ trim }) => trim.isOpen, isInSight: ({ quote }) => quote.isPresented, kind: "sheet", keys: "page" },
  { isOpen: ({ tour }) => tour.isShown, kind: "form", keys: "main" },
  { isOpen: ({ replace }) => replace.isOpen, isInSight: ({ quote }) => quote.isPresented, kind: "sheet", keys: "page" },
  { isOpen: ({ palette }) => palette.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ quotePictures }) => quotePictures.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ pdf }) => pdf.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ quotePackage }) => quotePackage.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ messages }) => messages.form !== null, kind: "sheet", keys: "page" },
  { isOpen: ({ list }) => list.isOpen, isInSight: ({ quote }) => quote.isPresented, kind: "sheet", keys: "page" },
  {
    isOpen: ({ drafting }) => drafting.isOpen,
    isInSight: ({ quote }) => quote.isPresented,
    kind: "sheet",
    keys: "page",
  },
  {
    isOpen: ({ assistantQuotes }) => assistantQuotes.review !== null,
    isInSight: ({ quote }) => quote.isPresented,
    kind: "form",
    keys: "page",
  },
  { isOpen: ({ editors }) => editors.open !== null, kind: "form", keys: "page" },
  { isOpen: ({ checkouts }) => checkouts.list.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ squareSales }) => squareSales.isOpen || squareSales.claimFor !== null, kind: "sheet", keys: "page" },
  { isOpen: ({ salesOrders }) => salesOrders.pipeline.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ pickups }) => pickups.schedule.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ shopifyOrders }) => shopifyOrders.list.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ salesHistory }) => salesHistory.list.isOpen, kind: "sheet", keys: "page" },
  { isOpen: ({ quickLook }) => quickLook.isOpen, kind: "glance", keys: "main" },
];

/** What follows from all that is open over the panel. */
export class Covers {
  constructor(
    private readonly app: AppModel,
    private readonly all = COVERS,
  ) {}

  /** Also one that waits under the hidden composer. No other opens beside it. */
  get hasOpenSheet(): boolean {
    return this.all.some(({ kind, isOpen }) => kind === "sheet" && isOpen(this.app));
  }

  get hasSheetInSight(): boolean {
    return this.inSight.some(({ kind }) => kind === "sheet");
  }

  /** In sight or not. Somebody may have written something in it. */
  get holdsWork(): boolean {
    return this.all.some(({ kind, isOpen }) => kind !== "glance" && isOpen(this.app));
  }

  /** Nothing may come up in the panel unasked. A refund covers nothing, but is lost with the sight of its invoice. */
  get needPanel(): boolean {
    return this.blocksPanelShortcuts || this.app.refunds.editing.screen !== null;
  }

  /** All that is in sight belongs to the composer, and comes back with it. */
  get goWithComposer(): boolean {
    return this.inSight.length > 0 && this.inSight.every(({ isInSight }) => isInSight !== undefined);
  }

  get blocksPanelShortcuts(): boolean {
    return this.inSight.some(({ kind }) => kind !== "glance");
  }

  get pageHasKeys(): boolean {
    return this.inSight.some(({ keys }) => keys === "page");
  }

  private get inSight(): readonly Cover[] {
    return this.all.filter(({ isOpen, isInSight }) => isOpen(this.app) && (isInSight?.(this.app) ?? true));
  }
}
