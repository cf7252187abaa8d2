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

/** All that the search panel's page draws. Every text is ready to be read. */
export interface PanelState {
  readonly window: "panel";
  readonly buildLabel: string;
  readonly organizationName: string | null;
  readonly panelPinned: boolean;
  readonly searchMode: SearchMode;
  readonly modes: readonly ModeTab[];
  readonly query: string;
  /** The record that is selected among the results. */
  readonly selectedID: string | null;
  readonly placeholder: string;
  /** The search field's name for assistive technology. */
  readonly searchLabel: string;
  /** The records of the mode are being read again. */
  readonly activeSyncing: boolean;
  readonly banners: readonly Banner[];
  /** Which of the keys that step a filter have one to step in this mode. */
  readonly filterCycle: FilterCycles;
  /** Null while there are no items to put on a quote. */
  readonly quoteButton: QuoteButton | null;
  /** The pane of the mode that is shown; the others are null. */
  readonly items: ItemsPane | null;
  readonly customers: CustomersPane | null;
  readonly documents: DocumentsPane | null;
  /** Takes the place of the selected item's detail. */
  readonly quote: QuotePaneState | null;
  /** Stands in for the records while there are none to search. */
  readonly welcome: Welcome | null;
  readonly footer: Footer;
  /** Null while ChatGPT control is off. */
  readonly chatGPT: ChatGPTBadgeState | null;
  /** What wasn't done yet of what somebody has left. */
  readonly leftWork: readonly LeftWork[];
  /** What they may not have read yet, and what stands somewhere in the panel too. */
  readonly unread: readonly string[];
  /** A quote that an AI assistant sent waits for the person. */
  readonly handOff: HandOffState | null;
  /** One that is under review: the composer opens it in Import or in Paste a list. */
  readonly handOffReview: HandOffReview | null;
  /** Over the composer: Import, or the text of Paste a list. */
  readonly pasted: PastedState | null;
  /** It was asked for, and opens once the clipboard has been read. */
  readonly sheetComing: boolean;
  /** What lies over the panel, each null while it doesn't. */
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
  /** Square sales aren't getting into Books. */
  readonly squareWarning: string | null;
  readonly pickups: PickupsState | null;
  readonly shopifyOrders: ShopifyOrdersState | null;
  readonly salesHistory: SalesHistoryState | null;
  /** Grows with each wish for a quote picture. Null once that is closed. */
  readonly pictureRequest: number | null;
  /** Why the picture in sight can't go out any more. */
  readonly pictureStale: string | null;
  readonly unsent: UnsentTexts;
  /** What lies over the panel came back by itself. It takes no letters before the person has gone to one of its fields. */
  readonly cameBack: boolean;
  /** Why a key has opened nothing. With each new turn the keyboard leaves the sheet's field: what follows isn't for that. */
  readonly overSheets: { readonly text: string; readonly turn: number } | null;
  /** Grows with each wish to put the focus into the search field. */
  readonly focusRequest: number;
  /** Somebody has typed there since, and types on. */
  readonly typesOn: boolean;
}

export interface ModeTab {
  readonly id: SearchMode;
  readonly title: string;
  /** One word, for a narrow window. */
  readonly shortTitle: string;
  readonly shortcut: string;
  readonly symbol: SymbolName;
}

export interface Banner {
  readonly text: string;
  readonly symbol: SymbolName;
  /** News rather than a warning. */
  readonly info?: true;
}

export interface FilterCycles {
  /** Ctrl+[ and Ctrl+] */
  readonly primary: boolean;
  /** The same with Shift */
  readonly secondary: boolean;
}

export interface Welcome {
  readonly title: string;
  /** A line break is shown as one. */
  readonly message: string;
  /** The button that leads to Settings. */
  readonly primary: string;
  readonly keys: string;
}

/** At its left is the first there is of the toast, the offer to undo and the hints. */
export interface Footer {
  readonly toast: string | null;
  readonly toastFailed?: boolean;
  /** It tells of something that isn't done yet. */
  readonly toastRuns?: boolean;
  /** Another one with each toast, whatever it says. */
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
  /** 1 is the most useful. Where not all fit, those of the highest rank go. */
  readonly rank: number;
}

/** The panel's own intents. Each feature's list is joined in `PanelIntents`. */
export interface PanelFrameIntents {
  hideSearch(): void;
  showSettings(): void;
  showHelp(): void;
  togglePanelPin(): void;
  setQuery(text: string): void;
  switchMode(mode: SearchMode): void;
  /** Steps back for -1, forward for anything else. */
  cycleSearchFilter(secondary: boolean, offset: number): void;
  /** Takes the typed text to a mode whose numbers it looks like. */
  searchNumberIn(mode: SearchMode): void;
  /** Takes away the filters of the mode. */
  showAll(): void;
  syncActiveMode(): void;
  /** The hand has come to a row of a list that changes by itself, or to the next one. False: it has gone on. */
  aimAtRow(isThere: boolean): void;
  /** These act on what is selected when they arrive. */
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

/** What the panel's page may ask with a reply, joined from the features' lists. No other window's page may. */
export interface PanelRequests
  extends PhotoRequests,
    PictureRequests,
    ImportRequests,
    ListRequests,
    PdfRequests,
    PackageRequests,
    AddressRequests {}
