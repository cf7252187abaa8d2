import { useEffect, useRef } from "react";
import type {
  DetailList,
  DocumentDetail as DetailState,
  DocumentsPane,
  MoneyStep,
  RelatedRow,
} from "../../core/documents/documentsView";
import type { SendOffer } from "../../core/messages/messageView";
import { CheckoutSection } from "../checkout/checkoutSection";
import { Button, classes } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";
import { Warning } from "../controls/warning";
import { DesignsSection } from "../designs/designsSection";
import { SentLines } from "../messages/sentLines";
import {
  Action,
  addSelectedToQuote,
  Detail,
  DetailHead,
  DetailPart,
  NothingSelected,
  Section,
  ToCome,
} from "../panel/detail";
import { Metric } from "../panel/metric";
import { clickThenSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";
import { SquareSection } from "../paymentLinks/squareSection";
import { EditButton } from "../records/editButton";
import { RefundSection } from "../refunds/refundSection";
import { SalesOrderSection } from "../salesOrders/salesOrderSection";
import { SquareSaleSection } from "../squareSales/squareSaleSection";
import { DocumentLines } from "./documentLines";
import { InvoicePayments } from "./invoicePayments";

const copyLink = clickThenSearch(() => send("copyCreatedQuoteLink"));

/** Detail pane of the selected document. Each feature adds its own section. */
export function DocumentDetail({ documents }: { readonly documents: DocumentsPane }) {
  const { detail, symbol, emptyDetail } = documents;
  if (!detail) return <NothingSelected results={documents} symbol={symbol} text={emptyDetail} />;
  const { firstReads } = detail;
  return (
    <Detail
      id={detail.id}
      reading={detail}
      noun="record"
      settingsLabel={detail.needsAccess ? "Open Settings" : null}
      buttons={<Buttons detail={detail} />}
    >
      {/* Keeps the payment section in place when the line items above it arrive. */}
      <HeldInPlace during={detail.isPartial} />
      <DetailPart>
        <Summary detail={detail} />
        {detail.lines && <DocumentLines lines={detail.lines} />}
        {detail.isPartial && <ToCome />}
        {detail.applications && <Related title="Applied to invoices" list={detail.applications} />}
        {detail.receipts && <Related title="Return receipts" list={detail.receipts} />}
        {detail.payments && <InvoicePayments payments={detail.payments} />}
        {detail.payments?.isUnread && detail.payments.syncing && <ToCome />}
        {detail.notes && <TextSection title="Notes" text={detail.notes} />}
        {detail.terms && <TextSection title="Terms" text={detail.terms} />}
      </DetailPart>
      <DetailPart>
        {detail.isPartial && <ToCome />}
        {detail.send && <SentLines lines={detail.send.sent} />}
        {detail.checkout && <CheckoutSection checkout={detail.checkout} />}
        {firstReads.checkout && <ToCome />}
        {detail.square && <SquareSection square={detail.square} />}
        {firstReads.square && <ToCome />}
        {detail.designs && <DesignsSection designs={detail.designs} />}
        {firstReads.designs && <ToCome />}
        {detail.salesOrder && <SalesOrderSection salesOrder={detail.salesOrder} />}
        {detail.refund && <RefundSection refund={detail.refund} />}
        {firstReads.refund && <ToCome />}
        {detail.squareSale && <SquareSaleSection squareSale={detail.squareSale} />}
      </DetailPart>
    </Detail>
  );
}

function Summary({ detail }: { readonly detail: DetailState }) {
  const { metrics, claimed, fields } = detail;
  return (
    <>
      <div className="letterhead">
        <DetailHead
          label={detail.singular}
          status={<b className={`status ${detail.tone}`}>{detail.status}</b>}
          title={detail.number}
          openTitle={detail.openHelp}
          openDisabled={detail.openDisabled}
        />
        <p className="detail-subtitle person-name one-line selectable" title={detail.customer}>
          {detail.customer}
        </p>
        <div className="metrics document-metrics">
          {metrics.map(metric => (
            <Metric
              key={metric.label}
              {...metric}
              reading={metric.accent && detail.refreshing ? "Checking this figure" : null}
            />
          ))}
        </div>
      </div>
      <Warning text={claimed} />
      {fields.length > 0 && (
        <dl className="document-fields">
          {fields.map(({ label, value }) => (
            <div key={label} className={classes(value.length > 20 && "long")}>
              <dt className="caption">{label}</dt>
              <dd className="one-line selectable" title={value}>
                {value}
              </dd>
            </div>
          ))}
        </dl>
      )}
    </>
  );
}

function Related({ title, list: { empty, rows } }: { readonly title: string; readonly list: DetailList<RelatedRow> }) {
  return (
    <Section title={title}>
      {empty ? (
        <p className="caption">{empty}</p>
      ) : (
        <ul className="figure-rows below-total lines-between selectable">
          {rows.map(row => (
            <li key={row.key}>
              <strong className="document-number">{row.title}</strong>
              <span className="figure">{row.trailing}</span>
              <p className="caption written section-details">{row.details.join("\n")}</p>
            </li>
          ))}
        </ul>
      )}
    </Section>
  );
}

function TextSection({ title, text }: { readonly title: string; readonly text: string }) {
  return (
    <Section title={title}>
      <p className="written">{text}</p>
    </Section>
  );
}

function SendButtons({ id, offer: { unavailable, noun } }: { readonly id: string; readonly offer: SendOffer }) {
  return (
    <>
      <Action
        symbol="envelope"
        text="Email…"
        title={unavailable ?? `Email this ${noun} with its PDF through Zoho Books`}
        disabled={unavailable !== null}
        onClick={() => send("messageDocument", id, "email")}
      />
      <Action
        symbol="message"
        text="Text…"
        title={unavailable ?? `Text this ${noun} with a link to its PDF from the company's Zoho Voice number`}
        disabled={unavailable !== null}
        onClick={() => send("messageDocument", id, "text")}
      />
    </>
  );
}

function Buttons({ detail }: { readonly detail: DetailState }) {
  const hasManyButtons = detail.send !== null;
  return (
    <>
      {detail.isQuote && (
        <Action
          symbol="square.and.arrow.down"
          text="Load"
          label="Load into quote"
          title="Load into quote · Replace the local quote with this quote · Alt+Enter"
          locked={detail.loadDisabled}
          onClick={addSelectedToQuote}
        />
      )}
      <span className="joined">
        <Action
          hasClearPicture={hasManyButtons}
          symbol="doc.on.doc"
          text="Copy details"
          title="Copy details · Enter"
          onClick={() => send("copySelection")}
        />
        <Action
          hasClearPicture={hasManyButtons}
          symbol="tag"
          text="Copy number"
          title="Copy number · Ctrl+Shift+C"
          disabled={detail.numberEmpty}
          onClick={() => send("copyIdentifier")}
        />
        {detail.isQuote && (
          <Action
            hasClearPicture
            symbol="link"
            text="Copy link"
            title="Copy Zoho Books quote link · Ctrl+Alt+C"
            disabled={detail.linkDisabled}
            onClick={copyLink}
          />
        )}
      </span>
      <span className="joined">
        <EditButton offer={detail.edit} />
        {detail.pdfHelp && (
          <Action symbol="doc.richtext" text="PDF" title={detail.pdfHelp} onClick={() => send("showPdf")} />
        )}
        {detail.send && <SendButtons id={detail.id} offer={detail.send} />}
      </span>
      {detail.money && <MoneyButton id={detail.id} step={detail.money} />}
    </>
  );
}

interface MoneyProps {
  readonly id: string;
  readonly step: MoneyStep;
}

/**
 * Button that leads to the section for a payment or refund. Focuses no button there, because the same key press would
 * trigger it.
 */
function MoneyButton({ id, step: { section, turn } }: MoneyProps) {
  const ledAt = useRef(turn);
  const isRefund = section === "refund";

  useEffect(() => {
    const place = turn === ledAt.current ? null : document.getElementById(section);
    ledAt.current = turn;
    if (!place) return;
    place.tabIndex = -1;
    place.focus({ preventScroll: true });
    place.scrollIntoView({ block: "start" });
  }, [section, turn]);

  return (
    <Button
      kind={isRefund ? "secondary" : "primary"}
      class="money-step"
      onClick={() => send("takeMoneyStep", id, section)}
    >
      {isRefund ? "Refund" : "Payment"}
    </Button>
  );
}
