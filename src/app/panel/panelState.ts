/*
 * Gathers the state of the panel window from the app model into one object. Nothing is kept
 * between calls, so a change in the model shows up with the next call. Whether the connection can
 * search makes the main split: if it can, the pane of the current mode and the quote button are
 * filled in, otherwise the welcome page. Sheets, lists and unread messages are read from their own
 * features without that check here. The helpers below build the banners, the welcome text and the
 * quote button.
 */
import { openSearchKeys } from "../../core/panel/openSearchKeys";
import type { Banner, PanelState, Welcome } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import { Draft } from "../../core/quote/quoteDraft";
import type { QuoteButton } from "../../core/quote/quoteView";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { itemsPane } from "../catalog/itemsState";
import { checkoutListState } from "../checkout/checkoutState";
import { customersPane } from "../customers/customersState";
import { documentsPane } from "../documents/documentsState";
import { messageSheet } from "../messages/messagesState";
import { paletteState } from "../palette/paletteState";
import { pdfSheet } from "../pdf/pdfState";
import { pickupsState } from "../pickups/pickupsState";
import { quickLookState } from "../quickLook/quickLookState";
import type { QuoteModel } from "../quote/quoteModel";
import { quotePane } from "../quote/quoteState";
import { packageSheet } from "../quotePackage/quotePackageState";
import { openEditorState } from "../records/openEditorState";
import { salesHistoryState } from "../salesHistory/salesHistoryState";
import { salesOrdersState } from "../salesOrders/salesOrdersState";
import { heldWork } from "../shell/heldWork";
import { shopifyOrdersState } from "../shopifyOrders/shopifyOrdersState";
import { squareSalesState, squareWarning } from "../squareSales/squareSalesState";
import { storageNotice } from "../storage/storageNotice";
import { tourState } from "../tour/tourState";
import { BuildLabel } from "./buildLabel";
import { footer } from "./footerState";
import { leftWork } from "./leftWork";

/**
 * A caller that leaves out the last two arguments gets the palette's state for `isDark` false and
 * a null `chatGPT`, which is passed through unchanged.
 */
export function panelState(
  app: AppModel,
  version: string,
  revision: string | null,
  isDark = false,
  chatGPT: PanelState["chatGPT"] = null,
): PanelState {
  const { mode, records, filterCycles, focusRequest, typesOn } = app.search;
  const { canSearch, organization } = app.connection;
  // Only a null text leaves `overSheets` null below. An empty text would still be passed on with
  // its turn.
  const { text, turn } = app.overSheets;
  // `welcome` is set exactly when `canSearch` is false, and then the items, customers, documents
  // and quote button are null. `quote` depends only on `isPresented`, so an open quote can be
  // present together with the welcome page.
  return {
    window: "panel",
    buildLabel: BuildLabel.make(version, revision),
    organizationName: organization?.name ?? null,
    panelPinned: app.pin.panelPinned,
    searchMode: mode,
    modes: SearchMode.allCases.map(id => ({
      id,
      title: SearchMode.title(id),
      shortTitle: SearchMode.shortTitle(id),
      shortcut: SearchMode.shortcut(id),
      symbol: SearchMode.symbol(id),
    })),
    query: records.query,
    selectedID: records.selectedID,
    placeholder: SearchMode.placeholder(mode),
    searchLabel: `Search ${SearchMode.title(mode).toLowerCase()}`,
    activeSyncing: records.isSyncing,
    banners: banners(app),
    filterCycle: filterCycles,
    quoteButton: canSearch ? quoteButton(app.quote) : null,
    items: canSearch && mode === "items" ? itemsPane(app) : null,
    customers: canSearch && mode === "customers" ? customersPane(app) : null,
    documents: canSearch && app.activeDocument ? documentsPane(app, app.activeDocument) : null,
    quote: app.quote.isPresented ? quotePane(app) : null,
    welcome: canSearch ? null : welcome(app),
    footer: footer(app),
    chatGPT,
    leftWork: leftWork(app),
    unread: app.refusals.texts,
    handOff: app.assistantQuotes.state,
    handOffReview: app.assistantQuotes.review,
    pasted: app.pasting.state,
    sheetComing: app.pasting.isComing,
    tour: tourState(app),
    palette: paletteState(app, isDark),
    quickLook: quickLookState(app),
    pdf: pdfSheet(app),
    message: messageSheet(app),
    quotePackage: packageSheet(app),
    editor: openEditorState(app),
    checkouts: checkoutListState(app),
    salesOrders: salesOrdersState(app),
    squareSales: squareSalesState(app),
    squareWarning: squareWarning(app),
    pickups: pickupsState(app),
    shopifyOrders: shopifyOrdersState(app),
    salesHistory: salesHistoryState(app),
    pictureRequest: app.quotePictures.isOpen ? app.quotePictures.pictureRequest : null,
    pictureStale: app.quotePictures.whyStale,
    unsent: app.unsent.texts,
    cameBack: app.comebacks.isBack,
    overSheets: text === null ? null : { text, turn },
    focusRequest,
    typesOn,
  };
}

/**
 * Several banners can apply at once, and they keep the order of the list below. A demo with a sync
 * notice gets two, with the demo banner first.
 */
function banners({ connection, shortcutError, search, options, pageRescue }: AppModel): Banner[] {
  // False while there is nothing to search, so a notice about the list doesn't appear beside the
  // welcome page.
  const notice = connection.canSearch && search.records.notice;
  const saving = storageNotice(options.storage);
  return [
    ...(connection.isDemo ? [DEMO] : []),
    ...(shortcutError ? [{ text: shortcutError, symbol: "keyboard" } as const] : []),
    ...(pageRescue.text ? [{ text: pageRescue.text, symbol: "exclamationmark.triangle" } as const] : []),
    ...(saving ? [{ text: saving, symbol: "exclamationmark.triangle" } as const] : []),
    ...(notice ? [{ text: notice, symbol: "exclamationmark.triangle" } as const] : []),
  ];
}

/**
 * The only banner here that sets `info`. The others carry an error or a notice.
 */
const DEMO: Banner = {
  text: "Demo · Fictional products, customers, and documents",
  symbol: "theatermasks",
  info: true,
};

const GREETING = {
  title: "Your business. One shortcut away.",
  message: "Search items, customers, and sales documents\nwithout leaving what you’re doing.",
  primary: "Connect Zoho Inventory",
};

/**
 * Has no `primary`, because it is spread over `UNKNOWN`: the title is replaced, and the "Open
 * Settings" button stays.
 */
const READING_ACCOUNT = {
  title: "Finding your organization…",
  message: "Your items, customers, and documents are here\nas soon as your account has been read.",
};

const UNKNOWN = { title: "Your organization isn't known yet.", primary: "Open Settings" };
const NOT_CHOSEN = { title: "Connect your organization.", primary: "Choose organization" };

/** Start page, shown while there are no records to search, for example before the first sign-in. */
function welcome(app: AppModel): Welcome {
  // The shortcut is read from the current preferences on each call, so the hint follows a changed
  // shortcut.
  return {
    ...greeting(app),
    keys: `${openSearchKeys(app.preferences.current.shortcut)} to open · Esc to close · Ctrl+H for help`,
  };
}

/**
 * Picks the text by connection first and obstacle second. Connected without an obstacle means that
 * the account is still being read, and this case returns early without naming unfinished work.
 */
function greeting(app: AppModel): Omit<Welcome, "keys"> {
  const { isConnected, lacksOrganization, obstacle } = app.connection;
  if (isConnected && obstacle === null) return { ...UNKNOWN, ...READING_ACCOUNT };
  // The obstacle comes first, then what waits, one per line. With neither, the join gives an empty
  // string, which the last line of this method takes as the sign for the plain greeting.
  const message = [...(obstacle === null ? [] : [obstacle]), ...whatWaits(app)].join("\n");
  // An obstacle exists here, since the connected case without one has already returned.
  if (isConnected) return { ...(lacksOrganization ? NOT_CHOSEN : UNKNOWN), message };
  return message === "" ? GREETING : { title: "Sign in to go on.", message, primary: "Sign in again" };
}

/**
 * Tells a signed-out user which unfinished work is kept for them. Without this text they might restart the app, which
 * would lose the work.
 */
function whatWaits(app: AppModel): readonly string[] {
  const held = heldWork(app);
  // Joins the names as an English list: two become "a and b", three become "a, b, and c".
  const names = new Intl.ListFormat("en-US").format(held);
  const unfinished = `Not finished yet: ${names}. All of it is kept here until you can go on. Quitting Tessan would lose it.`;
  // The sentence is left out if nothing is held, as it would name no work. The texts of
  // `comebacks.meanwhile` are added either way.
  return [...(held.length > 0 ? [unfinished] : []), ...app.comebacks.meanwhile];
}

/**
 * An empty quote has no count but is still highlighted while its pane is open. The spoken label
 * then gives the counted lines without a price.
 */
function quoteButton(quote: QuoteModel): QuoteButton {
  const { draft, isPresented, totals } = quote;
  // Depends on the number of lines, not on quantities, so a single line with quantity 0 counts as
  // filled.
  const filled = draft.lines.length > 0;
  const lines = Format.counted(draft.lines.length, "line");
  return {
    count: filled ? Format.quantity(Draft.itemCount(draft)) : null,
    filled,
    expanded: isPresented,
    highlighted: filled || isPresented,
    accessibility: `Show quote with ${filled ? `${lines}, ${quote.price(totals.total)}` : lines}`,
  };
}
