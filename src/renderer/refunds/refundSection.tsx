import { useLayoutEffect, useRef, useState } from "react";
import type { RefundStartOffer, RefundSection as SectionState } from "../../core/refunds/refundView";
import { Button, classes } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";
import { Icon } from "../controls/icons";
import { ignoreStrayClick } from "../controls/presses";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Warning } from "../controls/warning";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";
import { Changes } from "../shop/changes";
import { Room } from "../shop/room";
import { RefundCard } from "./refundCard";
import { RefundEditor } from "./refundEditor";

/** Section "Refunds and exchanges" of an invoice. Ignores double clicks and held keys, so that nothing is refunded twice. */
export function RefundSection({ refund }: { readonly refund: SectionState }) {
  const { invoiceID, message, showSettings, card, editor, start, facts, answers, doubt, notice } = refund;
  const isAsking = card?.tenders.some(({ tone }) => tone === "accent") === true;
  const box = useNextQuestion(invoiceID, editor !== null, isAsking);
  const isNew = useIsOpened(invoiceID, editor !== null);
  return (
    <Section id="refund" title="Refunds and exchanges">
      <Room isWaiting={card?.busy === true}>
        <div
          ref={box}
          className={classes("refunds", editor !== null && "roomy")}
          data-place
          tabIndex={-1}
          onKeyDownCapture={ignoreHeldKey}
          onClickCapture={ignoreStrayClick}
        >
          {message && <SetupMessage text={message} showSettings={showSettings} label="Settings…" />}
          {card && <RefundCard key={card.id} card={card} />}
          {/* Prevents the form from jumping when a colleague's refund appears above it. */}
          {editor && <HeldInPlace />}
          {editor && <RefundEditor key={invoiceID} editor={editor} isNew={isNew} />}
          {start && <StartOffer invoiceID={invoiceID} start={start} />}
          <Warning text={doubt} />
          {notice && (
            <p className="refund-notice banner selectable" data-news="problem">
              <Icon name="exclamationmark.triangle" size={16} />
              <span>{notice}</span>
            </p>
          )}
          <Changes facts={facts} isAsked={card?.busy} answers={answers} />
        </div>
      </Room>
    </Section>
  );
}

/** True if the user has just opened the refund form. False if it was already open when the user returned to the invoice. */
function useIsOpened(invoiceID: string, isEditing: boolean): boolean {
  const [offeredID, setOfferedID] = useState<string | null>(null);
  const isOffered = !isEditing || offeredID === invoiceID;
  const nextID = isOffered ? invoiceID : null;
  if (nextID !== offeredID) setOfferedID(nextID);
  return isEditing && isOffered;
}

/**
 * After the refund form has closed, moves the focus to the refund section. Once a question about cash appears there,
 * moves it to the question.
 */
function useNextQuestion(invoiceID: string, isEditing: boolean, isAsking: boolean) {
  const box = useRef<HTMLDivElement>(null);
  const editedID = useRef<string | null>(null);

  useLayoutEffect(() => {
    const isOver = !isEditing && editedID.current === invoiceID;
    editedID.current = isEditing ? invoiceID : null;
    // Closing the form leaves the focus on the body, unless the user has already moved on.
    const isFree = document.activeElement === (isOver ? document.body : box.current);
    const question = isAsking ? box.current?.querySelector<HTMLElement>("[data-tone=accent]") : null;
    if (isFree) (question ?? box.current)?.focus();
  }, [invoiceID, isEditing, isAsking]);

  return box;
}

interface StartOfferProps {
  readonly invoiceID: string;
  readonly start: RefundStartOffer;
}

function StartOffer({ invoiceID, start: { label, disabled, caption } }: StartOfferProps) {
  return (
    <>
      <div className="button-row" data-outcome>
        <Button disabled={disabled} onClick={() => send("openRefund", invoiceID)}>
          <Icon name="arrow.uturn.backward" /> {label}
        </Button>
      </div>
      <p className="caption">{caption}</p>
    </>
  );
}
