import type { AddressRequests } from "../addresses/addressesView";
import type { AssistantsIntents, HandOffState } from "../assistants/assistantsView";
import type { HandOffReview } from "../assistants/handOffReview";
import type { SymbolName } from "../bridge/symbols";
import type { ListIntents, ListRequests } from "../cabinetList/review/listView";
import type { ItemsIntents, ItemsPane } from "../catalog/itemsView";
import type { PhotoRequests } from "../catalog/photosView";
import type { ChatGPTBadgeIntents, ChatGPTBadgeState } from "../chatGPT/chatGPTView";
import type { CheckoutIntents, CheckoutListState } from "../checkout/checkoutView";
import type { CustomersIntents, CustomersPane } from "../customers/customersView";
import type { DesignsIntents } from "../designs/designsView";
import type { DocumentsIntents, DocumentsPane } from "../documents/documentsView";
import type { DescribeIntents } from "../drafting/describeView";
import type { MessageIntents, MessageSheetState } from "../messages/messageView";
import type { NewCustomerIntents } from "../newCustomers/newCustomerView";
import type { PaletteIntents, PaletteState } from "../palette/paletteView";
import type { PaymentLinksIntents } from "../paymentLinks/paymentLinksView";
import type { PdfIntents, PdfRequests, PdfSheetState } from "../pdf/pdfView";
import type { PickupsIntents, PickupsState } from "../pickups/pickupsView";
import type { QuickLookIntents, QuickLookState } from "../quickLook/quickLookView";
import type { ImportRequests } from "../quote/importView";
import type { PastedState, PastingIntents } from "../quote/pastedText";
import type { QuoteButton, QuoteIntents, QuoteNews, QuotePaneState, UndoOffer } from "../quote/quoteView";
import type { PackageIntents, PackageRequests, PackageSheetState } from "../quotePackage/packageView";
import type { PictureIntents, PictureRequests } from "../quotePicture/pictureView";
import type { EditorState, EditorsIntents } from "../records/editorsView";
import type { RefundIntents } from "../refunds/refundView";
import type { ReplaceIntents } from "../replace/replaceView";
import type { SalesHistoryIntents, SalesHistoryState } from "../salesHistory/salesHistoryView";
import type { SalesOrdersIntents, SalesOrdersState } from "../salesOrders/salesOrdersView";
import type { ShopifyOrdersIntents, ShopifyOrdersState } from "../shopifyOrders/shopifyOrdersView";
import type { SquareSalesIntents, SquareSalesState } from "../squareSales/squareSalesView";
import type { TourIntents, TourState } from "../tour/tourView";
import type { TrimIntents } from "../trim/trimView";
import type { LeftWork, LeftWorkIntents } from "./leftWork";
import type { SearchMode } from "./searchMode";
import type { UnsentIntents, UnsentTexts } from "./unsentTexts";

/** Everything that the search panel shows. All texts are ready for display. */
export interface PanelState {
  readonly window: "panel";
  readonly buildLabel: string;
  readonly organizationName: string | null;
  readonly panelPinned: boolean;
  readonly searchMode: SearchMode;
  readonly modes: readonly ModeTab[];
  readonly query: string;
  readonly selectedID: string | null;
  readonly placeholder: string;
  /** Name of the search field for screen readers. */
  readonly searchLabel: string;
  /** True while the records of the current mode are being synced. */
  readonly activeSyncing: boolean;
  readonly banners: readonly Banner[];
  /** Tells which filters can be changed by keyboard shortcuts in the current mode. */
  readonly filterCycle: FilterCycles;
  /** Null while there are no records to search. */
  readonly quoteButton: QuoteButton | null;
  /** Content for the current search mode. At most one of `items`, `customers` and `documents` is set. */
  readonly items: ItemsPane | null;
  readonly customers: CustomersPane | null;
  readonly documents: DocumentsPane | null;
  /** Quote pane, shown in place of the selected item's details. Null while it is hidden. */
  readonly quote: QuotePaneState | null;
  /** Start page, shown while there are no records to search. */
  readonly welcome: Welcome | null;
  readonly footer: Footer;
  /** State of the row that is shown while the user lets ChatGPT control the app. Null while this is turned off. */
  readonly chatGPT: ChatGPTBadgeState | null;
  /** Notices that need the user's attention, such as about an email that wasn't sent. Shown above the panes. */
  readonly leftWork: readonly LeftWork[];
  /** Messages about failed actions that the user may not have read yet. The page reports which are visible. */
  readonly unread: readonly string[];
  /** Quote from an AI assistant that waits for the user's review. */
  readonly handOff: HandOffState | null;
  /** Quote from an AI assistant that the user is reviewing, in the sheet "Import a quote" or "Paste a list". */
  readonly handOffReview: HandOffReview | null;
  /** Sheet for pasted text over the quote pane: "Import a quote" or "Paste a list". */
  readonly pasted: PastedState | null;
  /** True while the clipboard is being read for a sheet that opens next. */
  readonly sheetComing: boolean;
  /** Null while the tour is closed. The sheets and other views below are also null while closed. */
  readonly tour: TourState | null;
  readonly palette: PaletteState | null;
  readonly quickLook: QuickLookState | null;
  readonly pdf: PdfSheetState | null;
  readonly message: MessageSheetState | null;
  readonly quotePackage: PackageSheetState | null;
  readonly editor: EditorState | null;
  readonly checkouts: CheckoutListState | null;
  readonly salesOrders: SalesOrdersState | null;
  readonly squareSales: SquareSalesState | null;
  /** Warning that Square sales aren't being recorded in Books. */
  readonly squareWarning: string | null;
  readonly pickups: PickupsState | null;
  readonly shopifyOrders: ShopifyOrdersState | null;
  readonly salesHistory: SalesHistoryState | null;
  /** Increases each time the user asks for a quote picture. Null while the picture is closed. */
  readonly pictureRequest: number | null;
  /** Why the visible quote picture must not be sent to the customer any more. Null if the picture is up to date. */
  readonly pictureStale: string | null;
  readonly unsent: UnsentTexts;
  /**
   * True while a sheet is open that reopened by itself. Its text fields don't take the focus, because the user may be
   * typing.
   */
  readonly cameBack: boolean;
  /**
   * Message that an open sheet blocks a shortcut. Each new `turn` removes the focus from the sheet, so that the next
   * letters aren't typed there.
   */
  readonly overSheets: { readonly text: string; readonly turn: number } | null;
  /** Increases each time the search field should get the focus. */
  readonly focusRequest: number;
  /** True if the user has typed since `focusRequest` last changed. The page then doesn't select the search text. */
  readonly typesOn: boolean;
}

export interface ModeTab {
  readonly id: SearchMode;
  readonly title: string;
  /** Title in one word, for a narrow window. */
  readonly shortTitle: string;
  readonly shortcut: string;
  readonly symbol: SymbolName;
}

export interface Banner {
  readonly text: string;
  readonly symbol: SymbolName;
  /** True for information, missing for a warning. */
  readonly info?: true;
}

export interface FilterCycles {
  /** Whether Ctrl+[ and Ctrl+] change a filter. */
  readonly primary: boolean;
  /** Whether Ctrl+Shift+[ and Ctrl+Shift+] change a filter. */
  readonly secondary: boolean;
}

export interface Welcome {
  readonly title: string;
  /** Text below the title. May contain line breaks. */
  readonly message: string;
  /** Label of the button that opens Settings. */
  readonly primary: string;
  readonly keys: string;
}

/** Line at the bottom of the panel. Its left side shows the toast. If there is none, it shows Undo or the keyboard hints. */
export interface Footer {
  readonly toast: string | null;
  readonly toastFailed?: boolean;
  /** True if the toast reports an action in progress, such as "Adding B30…". */
  readonly toastRuns?: boolean;
  /** Different for each toast, even if the text is repeated. */
  readonly toastTurn?: number;
  readonly undo: UndoOffer | null;
  readonly hints: readonly Hint[];
  readonly right: string;
  readonly rightIsTotal: boolean;
  readonly quoteNews: QuoteNews;
}

export interface Hint {
  readonly keys: string;
  readonly label: string;
  /**
   * Importance of the hint. 1 is the most useful. If there isn't enough room, hints with the highest numbers are hidden
   * first.
   */
  readonly rank: number;
}

/**
 * Messages that the panel's page sends to the app when the user does something. `PanelIntents` adds the messages of all
 * features.
 */
export interface PanelFrameIntents {
  hideSearch(): void;
  showSettings(): void;
  showHelp(): void;
  togglePanelPin(): void;
  setQuery(text: string): void;
  switchMode(mode: SearchMode): void;
  /**
   * Selects the next value of a search filter, or the previous one if `offset` is -1. `secondary` means the assembly
   * filter of Items.
   */
  cycleSearchFilter(secondary: boolean, offset: number): void;
  /** Searches another mode for the typed document number. */
  searchNumberIn(mode: SearchMode): void;
  /** Removes the filters of the current mode. */
  showAll(): void;
  syncActiveMode(): void;
  /**
   * Reports whether the pointer is over a list row. The list isn't updated meanwhile, so that no row moves just before
   * a click.
   */
  aimAtRow(isThere: boolean): void;
  /**
   * Copies the details of the selected record. If the selection changes before the app receives this message, the newly
   * selected record is copied.
   */
  copySelection(): void;
  copyIdentifier(): void;
  openSelectedInZoho(): void;
  refreshSelected(): void;
  tryDemo(): void;
}

export interface PanelIntents
  extends PanelFrameIntents,
    UnsentIntents,
    LeftWorkIntents,
    ItemsIntents,
    CustomersIntents,
    DocumentsIntents,
    PaymentLinksIntents,
    PackageIntents,
    CheckoutIntents,
    SalesOrdersIntents,
    SquareSalesIntents,
    RefundIntents,
    PickupsIntents,
    ShopifyOrdersIntents,
    SalesHistoryIntents,
    DesignsIntents,
    MessageIntents,
    EditorsIntents,
    PdfIntents,
    QuoteIntents,
    PastingIntents,
    NewCustomerIntents,
    ListIntents,
    DescribeIntents,
    AssistantsIntents,
    ChatGPTBadgeIntents,
    PictureIntents,
    ReplaceIntents,
    QuickLookIntents,
    TourIntents,
    TrimIntents,
    PaletteIntents {}

/** All requests with a reply that the panel's page may send. Other pages can't send them. */
export interface PanelRequests
  extends PhotoRequests,
    PictureRequests,
    ImportRequests,
    ListRequests,
    PdfRequests,
    PackageRequests,
    AddressRequests {}
