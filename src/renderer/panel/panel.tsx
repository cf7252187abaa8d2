import { type MouseEvent, useEffect } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { currentFocus } from "../controls/focus";
import { loadedLater, loadParts } from "../controls/loadedLater";
import { CameBack } from "../controls/overlay";
import { CommandPalette } from "../palette/commandPalette";
import { ComposerSheets } from "../quote/composerSheets";
import { QuotePicture } from "../quotePicture/quotePicture";
import { Tour } from "../tour/tour";
import { Footer } from "./footer";
import { KeyRefusal } from "./keyRefusal";
import { usePageKeys } from "./pageKeys";
import { PanelBody } from "./panelBody";
import { PanelHead } from "./panelHead";
import { QuoteButton } from "./quoteButton";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";
import { Unsent } from "./unsent";

const CheckoutList = loadedLater(async () => (await import("../checkout/checkoutList")).CheckoutList);
const MessageSheet = loadedLater(async () => (await import("../messages/messageSheet")).MessageSheet);
const DocumentPdf = loadedLater(async () => (await import("../pdf/documentPdf")).DocumentPdf);
const PickupsSheet = loadedLater(async () => (await import("../pickups/pickupsSheet")).PickupsSheet);
const QuickLookSheet = loadedLater(async () => (await import("../quickLook/quickLookSheet")).QuickLookSheet);
const PackageSheet = loadedLater(async () => (await import("../quotePackage/packageSheet")).PackageSheet);
const Editor = loadedLater(async () => (await import("../records/editor")).Editor);
const ReplaceSheet = loadedLater(async () => (await import("../replace/replaceSheet")).ReplaceSheet);
const SalesHistorySheet = loadedLater(
  async () => (await import("../salesHistory/salesHistorySheet")).SalesHistorySheet,
);
const SalesOrdersSheet = loadedLater(async () => (await import("../salesOrders/salesOrdersSheet")).SalesOrdersSheet);
const ShopifyOrdersSheet = loadedLater(
  async () => (await import("../shopifyOrders/shopifyOrdersSheet")).ShopifyOrdersSheet,
);
const SquareSalesSheet = loadedLater(async () => (await import("../squareSales/squareSalesSheet")).SquareSalesSheet);
const TrimSheet = loadedLater(async () => (await import("../trim/trimSheet")).TrimSheet);

/** Ms before the code of the panel's sheets is loaded. Loading it earlier would slow down the user's first search. */
const FIRST_LETTERS = 1_000;

export function Panel({ state }: { readonly state: PanelState }) {
  usePageKeys(state.filterCycle);
  useEffect(() => {
    const first = setTimeout(() => requestIdleCallback(() => void loadParts(), { timeout: 200 }), FIRST_LETTERS);
    return () => clearTimeout(first);
  }, []);
  return (
    <Unsent value={state.unsent}>
      <CameBack value={state.cameBack}>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: a press on it only leaves the focus where one types */}
        <div className="panel" onMouseDown={keepFocus}>
          <PanelHead state={state} />
          <ModeRow state={state} />
          <PanelBody state={state} />
          <Footer footer={state.footer} />
          {/* Each sheet lies on top of the sheets before it in this list. */}
          <ComposerSheets key={state.organizationName} state={state} />
          {state.quote?.replace && <ReplaceSheet sheet={state.quote.replace} />}
          {state.quote?.trim && <TrimSheet sheet={state.quote.trim} />}
          {state.pdf && <DocumentPdf pdf={state.pdf} />}
          {state.quotePackage && <PackageSheet sheet={state.quotePackage} />}
          {state.editor && <Editor editor={state.editor} />}
          {state.pickups && <PickupsSheet pickups={state.pickups} />}
          {state.salesHistory && <SalesHistorySheet history={state.salesHistory} />}
          {state.shopifyOrders && <ShopifyOrdersSheet orders={state.shopifyOrders} />}
          {state.squareSales && <SquareSalesSheet square={state.squareSales} />}
          {state.checkouts && <CheckoutList list={state.checkouts} />}
          {state.salesOrders && <SalesOrdersSheet salesOrders={state.salesOrders} />}
          {state.message && <MessageSheet message={state.message} />}
          {state.tour && <Tour tour={state.tour} />}
          {state.palette && <CommandPalette palette={state.palette} />}
          <QuotePicture pictureRequest={state.pictureRequest} pictureStale={state.pictureStale} />
          {state.quickLook && <QuickLookSheet look={state.quickLook} />}
          {state.overSheets && <KeyRefusal key={state.overSheets.turn} text={state.overSheets.text} />}
        </div>
      </CameBack>
    </Unsent>
  );
}

/** Returns the focus to the search field after a click on a tab or an empty place. */
function keepFocus(event: MouseEvent): void {
  const { target } = event;
  if (!(target instanceof Element)) return;
  if (target.closest("a, button:not([role=tab]), input, select, textarea, summary, [draggable=true]")) return;
  if (getComputedStyle(target).userSelect !== "none") return;
  event.preventDefault();
  if (!currentFocus().search) returnToSearch();
}

function ModeRow({ state: { modes, searchMode, quoteButton } }: { readonly state: PanelState }) {
  return (
    <div className="mode-row line-below">
      <div className="mode-tabs" role="tablist" aria-label="What to search">
        {modes.map(({ id, title, shortTitle, shortcut }) => (
          <button
            key={id}
            type="button"
            role="tab"
            aria-selected={id === searchMode}
            tabIndex={id === searchMode ? 0 : -1}
            aria-label={title}
            title={`${title} · ${shortcut}`}
            onClick={() => send("switchMode", id)}
          >
            <span className="tab-title">{title}</span>
            <span className="tab-short-title">{shortTitle}</span>
          </button>
        ))}
      </div>
      {quoteButton && <QuoteButton button={quoteButton} />}
    </div>
  );
}
