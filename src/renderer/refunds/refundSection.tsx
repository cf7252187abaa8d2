import type { RefundStartOffer, RefundSection as SectionState } from "../../core/refunds/refundView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";
import { RefundCard } from "./refundCard";
import { RefundEditor } from "./refundEditor";

/** What goes back of an invoice. One press of what moves money is one, however long or often it is pressed. */
export function RefundSection({ refund }: { readonly refund: SectionState }) {
  const { invoiceID, message, showSettings, card, editor, start, notice } = refund;
  return (
    <Section title="Refunds and exchanges">
      <div
        className="refunds"
        data-place
        tabIndex={-1}
        onKeyDownCapture={ignoreHeldKey}
        onClickCapture={ignoreSecondClick}
      >
        {message && <SetupMessage text={message} showSettings={showSettings} />}
        {card && <RefundCard key={card.id} card={card} />}
        {editor && <RefundEditor key={invoiceID} editor={editor} />}
        {start && <StartOffer invoiceID={invoiceID} start={start} />}
        {notice && (
          <p className="refund-notice banner selectable" role="alert">
            <Icon name="exclamationmark.triangle" size={16} />
            <span>{notice}</span>
          </p>
        )}
      </div>
    </Section>
  );
}

interface StartOfferProps {
  readonly invoiceID: string;
  readonly start: RefundStartOffer;
}

function StartOffer({ invoiceID, start: { label, disabled, caption } }: StartOfferProps) {
  return (
    <>
      <div className="button-row">
        <Button disabled={disabled} onClick={() => send("openRefund", invoiceID)}>
          <Icon name="arrow.uturn.backward" /> {label}
        </Button>
      </div>
      <p className="caption">{caption}</p>
    </>
  );
}
