import type { QuotePaneState } from "../../core/quote/quoteView";
import { IconButton, Spinner } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";
import { send } from "../panel/send";
import { ChargesSection } from "./chargesSection";
import { CustomerButtons, CustomerSection } from "./customerSection";
import { LineSection } from "./lineSection";
import { PictureSection } from "./pictureSection";
import { QuoteActions } from "./quoteActions";
import { QuoteFoot } from "./quoteFoot";
import { useWithAllFigures } from "./typedFigures";

/** The quote composer. Shows the quote as it would look on paper, above a bar with the total that is always visible. */
export function QuotePane({ quote }: { readonly quote: QuotePaneState }) {
  const sendWhole = useWithAllFigures();
  return (
    <section className="quote-pane" aria-label="Quote composer">
      <div className="quote-sheet scroller">
        {/* Keeps the scroll position when the first line of a quote opens the collapsed sections. */}
        <HeldInPlace during={quote.chargesCanWait} />
        <Head quote={quote} />
        <CustomerSection quote={quote} />
        <LineSection quote={quote} />
        <div className="quote-terms">
          <ChargesSection quote={quote} />
          <PictureSection quote={quote} onCreate={() => sendWhole("makeQuotePicture")} />
          <QuoteActions quote={quote} sendWhole={sendWhole} />
        </div>
      </div>
      <QuoteFoot quote={quote} onCreate={() => sendWhole("createOrOpenQuoteDraft")} />
    </section>
  );
}

function Head({ quote }: { readonly quote: QuotePaneState }) {
  return (
    <header className="quote-head">
      <h2 className="section-label">Quote composer</h2>
      {!quote.newCustomer && <CustomerButtons quote={quote} />}
      {quote.syncing && <Spinner mini title="Syncing Zoho Books quote choices" />}
      <IconButton
        symbol="arrow.triangle.2.circlepath"
        size={14}
        title="Sync Zoho Books quote choices"
        locked={quote.syncDisabled}
        onClick={() => send("syncQuoteChoices")}
      />
      <IconButton
        symbol="xmark"
        size={12}
        class="close-composer"
        title="Close quote composer · Esc"
        onClick={() => send("hideQuoteComposer")}
      />
    </header>
  );
}
