import type { QuotePaneState } from "../../core/quote/quoteView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { clickThenSearch, thenSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";
import { DesignRow } from "./designRow";
import { ButtonKeys } from "./section";
import type { SendWhole } from "./typedFigures";

interface ActionsProps {
  readonly quote: QuotePaneState;
  readonly sendWhole: SendWhole;
}

/** Buttons for the whole quote, such as Copy and Import, with notes in small print. */
export function QuoteActions({ quote, sendWhole }: ActionsProps) {
  return (
    <div className="quote-actions line-above">
      {quote.design && <DesignRow design={quote.design} />}
      {quote.createdLink && <CreatedActions />}
      <div className="button-row">
        <Button
          small
          title="Copy text-only quote · Ctrl+Shift+C"
          locked={quote.copyDisabled}
          onClick={() => sendWhole("copyQuoteDraft")}
        >
          <Icon name="doc.on.doc" /> Copy text
        </Button>
        <Button
          small
          title="Copy a short text quote that leaves out empty fields; Import reads it back"
          locked={quote.copyDisabled}
          onClick={() => sendWhole("copyQuoteSimpleText")}
        >
          <Icon name="text.alignleft" /> Copy simple
        </Button>
        <Button
          small
          title="Import copied quote text or a quote picture, replacing this estimate"
          locked={quote.importDisabled}
          onClick={clickThenSearch(() => send("requestQuoteImport"))}
        >
          <Icon name="doc.on.clipboard" /> Import
        </Button>
        <Button
          kind="plain"
          small
          destructive
          label="Clear quote"
          title="Clear quote · Ctrl+Shift+Backspace"
          locked={quote.clearDisabled}
          onClick={thenSearch(() => send("clearQuote"))}
        >
          <span>
            Clear
            <ButtonKeys keys="Ctrl+Shift+Backspace" />
          </span>
        </Button>
      </div>
      <div className="button-row">
        <Button
          small
          title="Type or dictate the job in your own words, and Quorvel's AI drafts it for you to review · Ctrl+Shift+D"
          onClick={() => send("openDescribe")}
        >
          <Icon name="text.bubble" /> Describe…
        </Button>
        <Button
          small
          title="Match a customer's cabinet list to the catalog · Ctrl+Alt+V"
          locked={quote.pasteListDisabled}
          onClick={clickThenSearch(() => send("requestPasteList"))}
        >
          <Icon name="list.bullet.clipboard" /> Paste a list
        </Button>
        <Button
          small
          title="Work out the toe kick and molding pieces this quote needs, from its cabinets or its Plandrel design · Ctrl+Alt+T"
          locked={quote.trimDisabled}
          onClick={() => sendWhole("openTrim", "click")}
        >
          <Icon name="ruler" /> Toe kick & molding…
        </Button>
        <Button
          small
          title="Review these SKUs and quantities in the Quorvel Plandrel. Prices aren't sent; the customer and Books quote go by their Books IDs, for the Plandrel to look up."
          locked={quote.plandrelDisabled}
          onClick={() => sendWhole("openQuoteInPlandrel")}
        >
          <Icon name="square.grid.2x2" /> Open in Plandrel
        </Button>
      </div>
      <p className="caption">{quote.referenceSummary}</p>
      <p className="caption">
        The local total is an estimate. Zoho Books applies its configured jurisdiction, compound-tax, and rounding rules
        when the draft is created.
      </p>
    </div>
  );
}

function CreatedActions() {
  return (
    <div className="button-row">
      <Button small title="Copy the created quote's Zoho Books link" onClick={() => send("copyCreatedQuoteLink")}>
        <Icon name="link" />
        <span>
          Copy quote link
          <ButtonKeys keys="Ctrl+Alt+C" />
        </span>
      </Button>
      <Button small title="Open the created quote in Zoho Books" onClick={() => send("openCreatedInZoho")}>
        <Icon name="arrow.up.right.square" /> Open in Zoho
      </Button>
    </div>
  );
}
