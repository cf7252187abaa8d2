import { useLayoutEffect } from "react";
import type { Banner, PanelState } from "../../core/panel/panelView";
import { HandOffPrompt } from "../assistants/handOffPrompt";
import { ItemDetail } from "../catalog/itemDetail";
import { ItemsList } from "../catalog/itemsList";
import { ChatGPTBadge } from "../chatGPT/chatGPTBadge";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { useHeldHeight } from "../controls/useHeldHeight";
import { CustomerDetail } from "../customers/customerDetail";
import { CustomersList } from "../customers/customersList";
import { DocumentDetail } from "../documents/documentDetail";
import { DocumentsList } from "../documents/documentsList";
import { QuotePane } from "../quote/quotePane";
import { SquareBanner } from "../squareSales/squareBanner";
import { LeftWorkBanner } from "./leftWork";
import { Welcome } from "./welcome";

/**
 * Panes with the notices above them. While the pointer is over the panes, a new notice covers their top instead of
 * moving them.
 */
export function PanelBody({ state }: { readonly state: PanelState }) {
  const { notices, style, below, renew } = useHeldHeight();

  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever has asked for something else looks at all of it anew
  useLayoutEffect(renew, [state.searchMode, state.query]);

  return (
    <div className="panel-middle">
      <div className="notices" style={style}>
        <div ref={notices}>
          <Banners banners={state.banners} />
          <LeftWorkBanner works={state.leftWork} unread={state.unread} />
          {state.squareWarning && <SquareBanner text={state.squareWarning} />}
          {state.chatGPT && <ChatGPTBadge badge={state.chatGPT} />}
          {state.handOff && <HandOffPrompt handOff={state.handOff} />}
        </div>
      </div>
      <div className="panel-body" {...below}>
        {!state.welcome && <Panes key={state.searchMode} state={state} />}
        {state.welcome && <Welcome welcome={state.welcome} />}
      </div>
    </div>
  );
}

function Banners({ banners }: { readonly banners: readonly Banner[] }) {
  return (
    <>
      {banners.map(({ text, symbol, info }) => (
        <p key={text} className={classes("banner unasked", info && "info")} title={text} data-news>
          <Icon name={symbol} size={16} />
          <span>{text}</span>
        </p>
      ))}
    </>
  );
}

/**
 * Results and details of the current search mode. Recreated for each mode, so that no list keeps the scroll position of
 * another mode.
 */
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
