/*
 * Lays out the Square payment section of a quote: the form for a new link, the existing links,
 * notes about the setup, and the buttons that begin a request or a package. It is drawn entirely
 * from `SquareState` and keeps no state of its own. Clicks are sent as intents, so the form
 * appears here when a later state contains `form`.
 */
import type { SquareSection as SquareState } from "../../core/paymentLinks/paymentLinksView";
import { Button, Spinner } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";
import { Icon } from "../controls/icons";
import { ignoreStrayClick } from "../controls/presses";
import { Warning } from "../controls/warning";
import { Whose } from "../controls/whose";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";
import { Room } from "../shop/room";
import { PaymentLink } from "./paymentLink";
import { RequestForm } from "./requestForm";

/**
 * Explanation shown below the buttons only while the form is open, before the user creates a link.
 */
const WHAT_HAPPENS =
  "The Plandrel creates a retainer invoice for this amount in Zoho Books, then a Square invoice with its number. Square sends nothing: the link is copied for you to send. When the customer pays, the Plandrel records the payment against the retainer invoice with Square's fee as bank charges, whether or not Tessan is open.";

/**
 * Tooltip of the combine button while nothing prevents combining; otherwise the problem takes its
 * place.
 */
const COMBINE =
  "Put this and the customer's other quotes in one package: a summary page, each quote's PDF, deposits already paid deducted, and one Square payment link";

export function SquareSection({ square }: { readonly square: SquareState }) {
  const { loading, canRefresh, links, other, outdated, form, setupMessage, showSettings, notice } = square;
  // Goes into the section's heading area, outside the element that filters stray clicks. During
  // loading the button stays in place but is disabled, so a second refresh can't be started from
  // it.
  const refresh = (
    <>
      {loading && <Spinner mini title="Reading the payment links" />}
      {canRefresh && (
        <Button
          kind="plain"
          small
          label="Refresh payment links"
          title="Read this quote's payment links from the Plandrel"
          disabled={loading}
          onClick={() => send("refreshPaymentLinks")}
        >
          Refresh
        </Button>
      )}
    </>
  );
  // The notice has two places but is drawn in one: inside the form's row while the form is open,
  // otherwise below the offers. With no form and no links the list is left out entirely.
  // `ignoreStrayClick` is attached to the capture phase, so it sees a click before the buttons
  // inside do.
  return (
    <Section id="square" title="Square payment" aside={refresh}>
      <Room isWaiting={links.some(({ busy }) => busy)}>
        <div className="stack square-payment" onClickCapture={ignoreStrayClick}>
          {(form || links.length > 0) && (
            <ul className="figure-rows lines-between payment-links">
              {/* The new link will appear in the place of the form. */}
              {form && (
                <li className="payment-form">
                  <RequestForm form={form} />
                  {form.paid && (
                    <p className="caption" data-news>
                      {form.paid}
                    </p>
                  )}
                  <Warning text={notice} />
                </li>
              )}
              {links.map(link => (
                <PaymentLink key={link.id} link={link} />
              ))}
            </ul>
          )}
          {outdated && <p className="caption warning selectable">{outdated}</p>}
          {other && <p className="caption selectable">{other}</p>}
          <Whose name="for Square payment">
            {setupMessage && <SetupMessage text={setupMessage} showSettings={showSettings} />}
          </Whose>
          <Offers square={square} />
          {!form && <Warning text={notice} />}
          {form && <p className="caption">{WHAT_HAPPENS}</p>}
          <HeldInPlace during={form !== null} />
        </div>
      </Room>
    </Section>
  );
}

function Offers({ square }: { readonly square: SquareState }) {
  const { setupMessage, other, canRequest, canCombine, combineProblem } = square;
  // A setup message or the text in `other` rules out a new request, but combining quotes depends
  // on `canCombine` alone.
  const offersRequest = !setupMessage && !other;
  // Without this, a section with nothing to offer would keep an empty button row.
  if (!offersRequest && !canCombine) return null;
  return (
    <div className="button-row">
      {offersRequest && (
        <Button
          title="Have the Plandrel make a Square payment link and a Books retainer invoice for this quote"
          // Locked instead of hidden while the links are being read or the form is open, so that nothing moves.
          locked={!canRequest}
          onClick={() => send("beginPaymentRequest")}
        >
          <Icon name="creditcard" /> Request payment with Square…
        </Button>
      )}
      {canCombine && (
        <Button
          title={combineProblem ?? COMBINE}
          disabled={combineProblem !== null}
          onClick={() => send("beginPackage")}
        >
          <Icon name="doc.on.doc" /> Combine quotes…
        </Button>
      )}
    </div>
  );
}
