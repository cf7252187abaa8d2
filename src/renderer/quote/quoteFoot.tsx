import type { ReactNode } from "react";
import type { QuoteNotice, QuotePaneState } from "../../core/quote/quoteView";
import { Amount, Button, classes, Spinner } from "../controls/controls";
import { Icon, SwapIcon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { NewCustomerOutcome } from "../newCustomers/newCustomerOutcome";
import { send } from "../panel/send";
import { PlandrelNote } from "./designRow";
import { NoticeText } from "./noticeText";

const ONE_CURRENCY =
  "The Inventory catalog, Books organization, and selected customer must use the same currency. Creation is blocked so catalog prices are not silently relabeled.";

const UNTAXED = "The customer pays sales tax, and this quote has none.";

interface FootProps {
  readonly quote: QuotePaneState;
  readonly onCreate: () => void;
}

/**
 * Bar below the quote with notices, the total and the Create button. New notices extend it upwards, so that the total
 * and the button never move.
 */
export function QuoteFoot({ quote, onCreate }: FootProps) {
  const { notice, missingTax, plandrelNote, blocker, createRefused, createdCurrent, totals } = quote;
  return (
    <footer className="quote-foot">
      {quote.newCustomer && <NewCustomerOutcome form={quote.newCustomer} />}
      {notice && (
        <Notice isProblem={notice.isProblem} unannounced={notice.unannounced}>
          <NoticeParts {...notice} />
        </Notice>
      )}
      {missingTax && (
        <Notice isProblem unannounced={UNTAXED}>
          <NoticeText text={UNTAXED}>
            <Button small onClick={() => send("selectTax", missingTax.value)}>
              Add {missingTax.title}
            </Button>
          </NoticeText>
        </Notice>
      )}
      {plandrelNote && <PlandrelNote text={plandrelNote} />}
      <div className="quote-sum line-above">
        <div className="quote-total">
          <strong className={classes("selectable", totals.total.length > 11 && "long")}>
            <Amount text={totals.total} />
            {quote.pricing && <Spinner mini />}
          </strong>
          <h3 className="caption">Estimated total</h3>
          <p className="caption">{quote.lineSummary}</p>
        </div>
        {/* The first click of a double click may have closed a sheet over this button. The second click must not press Create. */}
        <div className="quote-create" onClickCapture={ignoreSecondClick}>
          {blocker && (
            <p className={classes("caption", createRefused && "warning", quote.pricing && "passing")} title={blocker}>
              {quote.currencyWarning ? ONE_CURRENCY : blocker}
            </p>
          )}
          <Button
            kind="primary"
            title={
              blocker ??
              (createdCurrent
                ? "Show the created quote in Quotes · Ctrl+Enter"
                : "Create a Books draft without sending it, then show it in Quotes · Ctrl+Enter")
            }
            locked={quote.createDisabled}
            onClick={onCreate}
          >
            <SwapIcon name={createdCurrent ? "text.bubble" : "text.badge.plus"} /> {quote.createTitle}
          </Button>
        </div>
      </div>
    </footer>
  );
}

/** Begins a new line with the entries of another customer, so that their button is beside them. */
function NoticeParts({ text, opens, ofOthers }: QuoteNotice) {
  const place = ofOthers ? text.indexOf(ofOthers) : text.length;
  return (
    <>
      {place > 0 && (
        <NoticeText text={text.slice(0, place)}>
          {opens && (
            <Button small onClick={() => send("showQuoteBefore")}>
              Show {opens}
            </Button>
          )}
        </NoticeText>
      )}
      {ofOthers && (
        <NoticeText text={text.slice(place)} question={ofOthers}>
          <Button small onClick={() => send("takeOffInherited")}>
            Take them off
          </Button>
        </NoticeText>
      )}
    </>
  );
}

interface NoticeProps {
  readonly isProblem: boolean;
  /** Text that screen readers still have to announce. The rest was announced before. */
  readonly unannounced?: string | undefined;
  readonly children: ReactNode;
}

/** Notice below the quote. */
function Notice({ isProblem, unannounced, children }: NoticeProps) {
  return (
    <div className="quote-told">
      <p hidden data-news>
        {unannounced}
      </p>
      <div className={classes("quote-notice caption selectable line-above", isProblem && "warning")}>
        <Icon name={isProblem ? "exclamationmark.triangle.fill" : "info.circle"} />
        <div>{children}</div>
      </div>
    </div>
  );
}
