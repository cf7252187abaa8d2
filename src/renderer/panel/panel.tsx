import { type MouseEvent, useEffect } from "react";
import type { Banner, PanelState } from "../../core/panel/panelView";
import { HandOffPrompt } from "../assistants/handOffPrompt";
import { ItemDetail } from "../catalog/itemDetail";
import { ItemsList } from "../catalog/itemsList";
import { ChatGPTBadge } from "../chatGPT/chatGPTBadge";
import { currentFocus } from "../controls/focus";
import { Icon } from "../controls/icons";
import { later, loadParts } from "../controls/later";
import { CameBack } from "../controls/overlay";
import { CustomerDetail } from "../customers/customerDetail";
import { CustomersList } from "../customers/customersList";
import { DocumentDetail } from "../documents/documentDetail";
import { DocumentsList } from "../documents/documentsList";
import { CommandPalette } from "../palette/commandPalette";
import { ComposerSheets } from "../quote/composerSheets";
import { QuotePane } from "../quote/quotePane";
import { QuotePicture } from "../quotePicture/quotePicture";
import { SquareBanner } from "../squareSales/squareBanner";
import { Tour } from "../tour/tour";
import { Footer } from "./footer";
import { usePageKeys } from "./pageKeys";
import { PanelHead } from "./panelHead";
import { QuoteButton } from "./quoteButton";
import { returnToSearch } from "./returnToSearch";
import { send } from "./send";
import { Unsent } from "./unsent";
import { Welcome } from "./welcome";

const CheckoutList = later(async () => (await import("../checkout/checkoutList")).CheckoutList);
const MessageSheet = later(async () => (await import("../messages/messageSheet")).MessageSheet);
const DocumentPdf = later(async () => (await import("../pdf/documentPdf")).DocumentPdf);
const PickupsSheet = later(async () => (await import("../pickups/pickupsSheet")).PickupsSheet);
const QuickLookSheet = later(async () => (await import("../quickLook/quickLookSheet")).QuickLookSheet);
const PackageSheet = later(async () => (await import("../quotePackage/packageSheet")).PackageSheet);
const Editor = later(async () => (await import("../records/editor")).Editor);
const ReplaceSheet = later(async () => (await import("../replace/replaceSheet")).ReplaceSheet);
const SalesHistorySheet = later(async () => (await import("../salesHistory/salesHistorySheet")).SalesHistorySheet);
const SalesOrdersSheet = later(async () => (await import("../salesOrders/salesOrdersSheet")).SalesOrdersSheet);
const ShopifyOrdersSheet = later(async () => (await import("../shopifyOrders/shopifyOrdersSheet")).ShopifyOrdersSheet);
const SquareSalesSheet = later(async () => (await import("../squareSales/squareSalesSheet")).SquareSalesSheet);
const TrimSheet = later(async () => (await import("../trim/trimSheet")).TrimSheet);

export function Panel({ state }: { readonly state: PanelState }) {
  usePageKeys(state.filterCycle);
  useEffect(() => {
    requestIdleCallback(() => void loadParts(), { timeout: 200 });
  }, []);
  return (
    <Unsent value={state.unsent}>
      <CameBack value={state.cameBack}>
        <div className="panel" role="application" aria-label="Quorvel Tessan" onMouseDown={keepFocus}>
          <PanelHead state={state} />
          <ModeRow state={state} />
          <Banners banners={state.banners} />
          {state.squareWarning && <SquareBanner text={state.squareWarning} />}
          {state.chatGPT && <ChatGPTBadge badge={state.chatGPT} />}
          {state.handOff && <HandOffPrompt handOff={state.handOff} />}
          <div className="panel-body">
            {!state.welcome && <Panes key={state.searchMode} state={state} />}
            {state.welcome && <Welcome welcome={state.welcome} />}
          </div>
          <Footer footer={state.footer} />
          {/* Each lies above those before it. */}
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
        </div>
      </CameBack>
    </Unsent>
  );
}

/** New ones for each mode, so that none is scrolled as far as the one before. */
function Panes({ state: { items, customers, documents, quote } }: { readonly state: PanelState }) {
  return (
    <div className="panes">
      {items && <ItemsList items={items} />}
      {items && !quote && <ItemDetail items={items} />}
      {quote && <QuotePane quote={quote} />}
      {customers && <CustomersList customers={customers} />}
      {customers && <CustomerDetail customers={customers} />}
      {documents && <DocumentsList documents={documents} />}
      {documents && <DocumentDetail documents={documents} />}
    </div>
  );
}

/** One types on after a click on a tab or an empty place. */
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

function Banners({ banners }: { readonly banners: readonly Banner[] }) {
  return (
    <div role="status">
      {banners.map(({ text, symbol, info }) => (
        <p key={text} className={info ? "banner info" : "banner"} title={text}>
          <Icon name={symbol} size={16} />
          <span>{text}</span>
        </p>
      ))}
    </div>
  );
}
