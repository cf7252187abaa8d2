import type { QuotePaneState } from "../../core/quote/quoteView";
import { IconButton, Spinner } from "../controls/controls";
import { selectFigure } from "../controls/fields";
import { send } from "../panel/send";
import { ChargesSection } from "./chargesSection";
import { CustomerSection } from "./customerSection";
import { useFocusInSight } from "./focusInSight";
import { LineSection } from "./lineSection";
import { PictureSection } from "./pictureSection";
import { QuoteActions } from "./quoteActions";
import { QuoteFoot } from "./quoteFoot";
import { useWithAllFigures } from "./typedFigures";

/** Reads like the quote on paper, above a foot that stays in sight. A feature's section is one line here. */
export function QuotePane({ quote }: { readonly quote: QuotePaneState }) {
  const sendWhole = useWithAllFigures();
  const sheet = useFocusInSight();
  return (
    <section className="quote-pane" aria-label="Quote composer" onFocus={selectFigure}>
      <div ref={sheet} className="quote-sheet scroller">
        <Head quote={quote} />
        <CustomerSection quote={quote} />
        <LineSection quote={quote} />
        <ChargesSection quote={quote} />
        <PictureSection quote={quote} onCreate={() => sendWhole("makeQuotePicture")} />
        <QuoteActions quote={quote} sendWhole={sendWhole} />
      </div>
      <QuoteFoot quote={quote} onCreate={() => sendWhole("createOrOpenQuoteDraft")} />
    </section>
  );
}

function Head({ quote: { syncing, syncDisabled } }: { readonly quote: QuotePaneState }) {
  return (
    <header className="quote-head">
      <h2 className="section-label">Quote composer</h2>
      {syncing && <Spinner mini title="Syncing Zoho Books quote choices" />}
      <IconButton
        symbol="arrow.triangle.2.circlepath"
        size={14}
        title="Sync Zoho Books quote choices"
        locked={syncDisabled}
        onClick={() => send("syncQuoteChoices")}
      />
      <IconButton
        symbol="xmark.circle.fill"
        title="Close quote composer · Esc"
        onClick={() => send("hideQuoteComposer")}
      />
    </header>
  );
}
