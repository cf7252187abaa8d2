/*
 * Builds the one table through which the panel's page acts on the app. Each feature supplies its
 * own handlers, and the ones here cover the search field, the modes, the selected record, unsent
 * texts and work left open. Arguments come from a web page and can have another type than
 * expected, so the handlers here that need a certain type check it first and otherwise do nothing.
 * Building the table runs no handler; they read the models when an intent arrives.
 */
import type { AppModel } from "../../app/appModel";
import { dropWork, waitingWork } from "../../app/panel/leftWork";
import type { IntentTable } from "../../core/bridge/intents";
import type { LeftWorkIntents } from "../../core/panel/leftWork";
import type { PanelFrameIntents, PanelIntents } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { UnsentIntents } from "../../core/panel/unsentTexts";
import { assistantsIntents } from "../assistants/assistantsIntents";
import { withText } from "../bridge/arguments";
import { joined } from "../bridge/dispatch";
import { listIntents } from "../cabinetList/listIntents";
import { itemsIntents } from "../catalog/itemsIntents";
import { checkoutIntents } from "../checkout/checkoutIntents";
import { customersIntents } from "../customers/customersIntents";
import { designsIntents } from "../designs/designsIntents";
import { documentsIntents } from "../documents/documentsIntents";
import { describeIntents } from "../drafting/describeIntents";
import { messageIntents } from "../messages/messageIntents";
import { newCustomerIntents } from "../newCustomers/newCustomerIntents";
import { paletteIntents } from "../palette/paletteIntents";
import { paymentLinksIntents } from "../paymentLinks/paymentLinksIntents";
import { pdfIntents } from "../pdf/pdfIntents";
import { pickupsIntents } from "../pickups/pickupsIntents";
import { quickLookIntents } from "../quickLook/quickLookIntents";
import { pastingIntents } from "../quote/importRequests";
import { quoteIntents } from "../quote/quoteIntents";
import { packageIntents } from "../quotePackage/packageIntents";
import { pictureIntents } from "../quotePicture/pictureIntents";
import { editorIntents } from "../records/editorIntents";
import { refundIntents } from "../refunds/refundIntents";
import { replaceIntents } from "../replace/replaceIntents";
import { salesHistoryIntents } from "../salesHistory/salesHistoryIntents";
import { salesOrdersIntents } from "../salesOrders/salesOrdersIntents";
import type { PanelActions } from "../shell/appWindows";
import { shopifyOrdersIntents } from "../shopifyOrders/shopifyOrdersIntents";
import { squareSalesIntents } from "../squareSales/squareSalesIntents";
import { tourIntents } from "../tour/tourIntents";
import { trimIntents } from "../trim/trimIntents";

/** All intents that the panel's page may send, combined from the tables of the features. */
export function panelIntents(app: AppModel, windows: PanelActions): IntentTable<PanelIntents> {
  // The features get the same `app` or a part of it, so what one intent changes is what the next
  // one finds. `windows` goes only to tables that need more than the models.
  return joined(
    frameIntents(app, windows),
    unsentIntents(app),
    leftWorkIntents(app),
    itemsIntents(app),
    customersIntents(app),
    documentsIntents(app),
    paymentLinksIntents(app),
    packageIntents(app),
    checkoutIntents(app),
    salesOrdersIntents(app),
    squareSalesIntents(app),
    refundIntents(app),
    pickupsIntents(app),
    shopifyOrdersIntents(app),
    salesHistoryIntents(app),
    designsIntents(app),
    messageIntents(app),
    editorIntents(app, windows),
    pdfIntents(app),
    quoteIntents(app),
    pastingIntents(app),
    newCustomerIntents(app),
    listIntents(app),
    describeIntents(app, windows),
    assistantsIntents(app),
    { stopChatGPT: () => windows.chatGPT.stop() },
    pictureIntents(app.quotePictures),
    replaceIntents(app.replace),
    quickLookIntents(app, windows),
    tourIntents(app, windows),
    trimIntents(app, windows),
    paletteIntents(app, windows),
  );
}

function unsentIntents({ unsent }: AppModel): IntentTable<UnsentIntents> {
  return {
    keepUnsent: (place, text) => {
      // Looks only at the types, so an empty text is passed on as well.
      if (typeof place === "string" && typeof text === "string") unsent.keep(place, text);
    },
  };
}

/**
 * A key is looked up in the work that is waiting when the intent arrives. If that work is gone by
 * then, nothing is found and nothing opens. The same holds for work that has no `open`.
 */
function leftWorkIntents(app: AppModel): IntentTable<LeftWorkIntents> {
  return {
    openLeft: withText(key =>
      waitingWork(app)
        .find(work => work.key === key)
        ?.open?.(),
    ),
    dropLeft: withText(key => dropWork(app, key)),
    seeUnread: (inPlace, overPanes) => {
      // An empty list is passed on too; anything that isn't an array is dropped.
      if (Array.isArray(inPlace)) app.refusals.see({ inPlace, overPanes });
    },
  };
}

function frameIntents(app: AppModel, windows: PanelActions): IntentTable<PanelFrameIntents> {
  // `search` is taken once, but its `records` are read anew in each handler. A copy or refresh is
  // thus for the mode shown when the intent arrives. Taking `records` out here as well would tie
  // the handlers to the mode at start-up.
  const { search } = app;
  return {
    hideSearch: () => windows.hideSearch(),
    showSettings: () => windows.openSettings(),
    showHelp: () => windows.openHelp(),
    togglePanelPin: () => app.pin.togglePanelPin(),
    setQuery: text => {
      if (typeof text !== "string") return;
      search.type(text);
      // Typing is newer than the last change to the quote. The line is reached only for a real
      // text, so a wrong argument leaves the mark as it was.
      app.quote.isChangedLast = false;
    },
    switchMode: mode => {
      // The mode is a plain value from the page until this check. An unknown name leaves the
      // current mode in place.
      if (SearchMode.isMode(mode)) search.switchMode(mode);
    },
    cycleSearchFilter: (secondary, offset) => {
      // Does nothing while something covers the panel's shortcuts. Otherwise the arguments are
      // narrowed instead of refused: an offset of 2 becomes 1, only -1 goes back, and `secondary`
      // counts only if it is exactly true.
      if (!app.covers.blocksPanelShortcuts) search.cycleFilter(secondary === true, offset === -1 ? -1 : 1);
    },
    searchNumberIn: mode => {
      if (SearchMode.isMode(mode)) search.searchNumberIn(mode);
    },
    showAll: () => search.records.showAll(),
    syncActiveMode: () => search.records.sync(),
    // Anything except true counts as false, so a wrong argument still reaches `move`, unlike in
    // the handlers above that drop it.
    aimAtRow: isThere => app.hand.move(isThere === true),
    copySelection: () => search.records.copySelection(),
    copyIdentifier: () => search.records.copyIdentifier(),
    openSelectedInZoho: () => search.records.openSelectedInZoho(),
    refreshSelected: () => search.records.refreshSelected(),
    tryDemo: () => app.connection.useDemo(),
  };
}
