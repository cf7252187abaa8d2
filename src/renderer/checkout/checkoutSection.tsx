/*
 * Lays out the checkout part of a quote: setup message, "Check again", the current checkout's
 * card, the offer to start one, then notices and changes. Each part depends on its own field of
 * `checkout`, so the state passed in decides the combination. Actions leave through `send`, with
 * `quoteID` where they concern this quote, and no state is kept here.
 */
import type { CheckoutStartOffer, CheckoutSection as SectionState } from "../../core/checkout/checkoutView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreStrayClick } from "../controls/presses";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Warning } from "../controls/warning";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";
import { Changes } from "../shop/changes";
import { Room } from "../shop/room";
import { CheckoutCard } from "./checkoutCard";

/** Section of a quote for taking its payment in person. */
export function CheckoutSection({ checkout }: { readonly checkout: SectionState }) {
  // `paidOnOthers` has two places: above the card if there is one, and below the start button,
  // where `StartOffer` shows it.
  const {
    quoteID,
    message,
    showSettings,
    checkAgain,
    checking,
    showList,
    card,
    paidOnOthers,
    start,
    facts,
    answers,
    notice,
  } = checkout;
  // Sends no quote ID, because the list isn't limited to this quote.
  const all = showList && (
    <Button kind="plain" small title="Every in-person checkout, on every device" onClick={() => send("showCheckouts")}>
      All checkouts…
    </Button>
  );
  // The key on `CheckoutCard` gives another checkout a new card, so a cancel question opened for
  // the old one can't confirm cancelling the new one. The key and click handlers run in the
  // capture phase, before those of the buttons inside, and so cover the card and the start button
  // alike. A missing `start` or `card` counts as not busy.
  return (
    <Section id="checkout" title="In-person checkout" aside={all}>
      <Room isWaiting={start?.busy || card?.busy || checking}>
        <div
          className={classes("stack checkout", start?.busy && "roomy")}
          data-place
          tabIndex={-1}
          onKeyDownCapture={ignoreHeldKey}
          onClickCapture={ignoreStrayClick}
        >
          {message && <SetupMessage text={message} showSettings={showSettings} />}
          {checkAgain && (
            <div className="button-row">
              <Button locked={checking} onClick={() => send("checkStartAgain", quoteID)}>
                Check again
              </Button>
              {checking && <Spinner mini title="Checking again" />}
            </div>
          )}
          {card && paidOnOthers && <p>{paidOnOthers}</p>}
          {card && <CheckoutCard key={card.id} card={card} />}
          {start && <StartOffer quoteID={quoteID} start={start} paidOnOthers={paidOnOthers} />}
          <Warning text={notice} />
          <Changes facts={facts} isAsked={card?.busy} answers={answers} />
        </div>
      </Room>
    </Section>
  );
}

interface StartOfferProps {
  readonly quoteID: string;
  readonly start: CheckoutStartOffer;
  readonly paidOnOthers: string;
}

/**
 * `disabled` and `busy` are kept apart: a locked button stays reachable with Tab, but `Button`
 * drops its click handler, so pressing again while busy doesn't send a second "startCheckout".
 */
function StartOffer({ quoteID, start, paidOnOthers }: StartOfferProps) {
  const { label, busy, disabled, caption, delivery } = start;
  return (
    <>
      <div className="button-row" data-outcome>
        <Button
          kind="primary"
          title="Take payment for this quote in person on Square Register; the sale is then recorded in Zoho Books for you"
          disabled={disabled}
          locked={busy}
          onClick={() => send("startCheckout", quoteID)}
        >
          <Icon name="creditcard" /> {label}
        </Button>
      </div>
      {/* Below the button, which mustn't move when the deposits have been read. */}
      {paidOnOthers && <p>{paidOnOthers}</p>}
      {delivery && <p className="caption warning">{delivery}</p>}
      <p className="caption">{caption}</p>
    </>
  );
}
