import type {
  DetailList,
  DocumentDetail as DetailState,
  DocumentsPane,
  RelatedRow,
} from "../../core/documents/documentsView";
import type { SendOffer } from "../../core/messages/messageView";
import { CheckoutSection } from "../checkout/checkoutSection";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { DesignsSection } from "../designs/designsSection";
import { SentLines } from "../messages/sentLines";
import {
  addSelectedToQuote,
  Detail,
  DetailActions,
  DetailFoot,
  DetailHead,
  NothingSelected,
  Section,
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

/** A feature's section is one line here, between the actions and the foot. */
export function DocumentDetail({ documents: { detail, symbol, emptyDetail } }: { readonly documents: DocumentsPane }) {
  if (!detail) return <NothingSelected symbol={symbol} text={emptyDetail} />;
  return (
    <Detail id={detail.id}>
      <Summary detail={detail} />
      {detail.lines && <DocumentLines lines={detail.lines} />}
      {detail.applications && <Related title="Applied to invoices" list={detail.applications} />}
      {detail.receipts && <Related title="Return receipts" list={detail.receipts} />}
      {detail.payments && <InvoicePayments payments={detail.payments} />}
      {detail.notes && <TextSection title="Notes" text={detail.notes} />}
      {detail.terms && <TextSection title="Terms" text={detail.terms} />}
      <Actions detail={detail} />
      {detail.send && <SentLines lines={detail.send.sent} />}
      {detail.checkout && <CheckoutSection checkout={detail.checkout} />}
      {detail.square && <SquareSection square={detail.square} />}
      {detail.designs && <DesignsSection designs={detail.designs} />}
      {detail.salesOrder && <SalesOrderSection salesOrder={detail.salesOrder} />}
      {detail.refund && <RefundSection refund={detail.refund} />}
      {detail.squareSale && <SquareSaleSection squareSale={detail.squareSale} />}
      <DetailFoot reading={detail} settingsLabel={detail.needsAccess ? "Open Settings" : null} />
    </Detail>
  );
}

function Summary({ detail }: { readonly detail: DetailState }) {
  const { metrics, fields } = detail;
  return (
    <>
      <DetailHead
        label={detail.singular}
        status={<b className={`status ${detail.tone}`}>{detail.status}</b>}
        title={detail.number}
        openTitle={detail.openHelp}
        openDisabled={detail.openDisabled}
      >
        <p className="detail-subtitle person-name selectable">{detail.customer}</p>
      </DetailHead>
      <div className="metrics document-metrics">
        {metrics.map(metric => (
          <Metric
            key={metric.label}
            {...metric}
            reading={metric.accent && detail.refreshing ? "Checking this figure" : null}
          />
        ))}
      </div>
      {fields.length > 0 && (
        <dl className="document-fields">
          {fields.map(({ label, value }) => (
            <div key={label} className={classes(value.length > 18 && "long")}>
              <dt className="caption">{label}</dt>
              <dd className="selectable">{value}</dd>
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
        <ul className="figure-rows lines-between selectable">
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
      <Button
        title={unavailable ?? `Email this ${noun} with its PDF through Zoho Books`}
        disabled={unavailable !== null}
        onClick={() => send("messageDocument", id, "email")}
      >
        <Icon name="envelope" /> Email…
      </Button>
      <Button
        title={unavailable ?? `Text this ${noun} with a link to its PDF from the company's Zoho Voice number`}
        disabled={unavailable !== null}
        onClick={() => send("messageDocument", id, "text")}
      >
        <Icon name="message" /> Text…
      </Button>
    </>
  );
}

function Actions({ detail }: { readonly detail: DetailState }) {
  return (
    <DetailActions reading={detail} noun="record">
      {detail.isQuote && (
        <Button
          kind="primary"
          title="Replace the local quote with this quote · Alt+Enter"
          locked={detail.loadDisabled}
          onClick={addSelectedToQuote}
        >
          <Icon name="square.and.arrow.down" /> Load into quote
        </Button>
      )}
      <Button title="Copy details · Enter" onClick={() => send("copySelection")}>
        <Icon name="doc.on.doc" /> Copy details
      </Button>
      <Button
        kind="plain"
        title="Copy number · Ctrl+Shift+C"
        disabled={detail.numberEmpty}
        onClick={() => send("copyIdentifier")}
      >
        Copy number
      </Button>
      {detail.isQuote && (
        <Button
          kind="plain"
          title="Copy Zoho Books quote link · Ctrl+Alt+C"
          disabled={detail.linkDisabled}
          onClick={copyLink}
        >
          <Icon name="link" /> Copy link
        </Button>
      )}
      <EditButton offer={detail.edit} />
      {detail.pdfHelp && (
        <Button title={detail.pdfHelp} onClick={() => send("showPdf")}>
          <Icon name="doc.richtext" /> PDF
        </Button>
      )}
      {detail.send && <SendButtons id={detail.id} offer={detail.send} />}
    </DetailActions>
  );
}
