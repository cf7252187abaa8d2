import type { UnitField } from "../../core/refunds/record/refundUnits";
import { AMOUNT_FIELDS, type RefundEditor, type RefundEditorLine } from "../../core/refunds/refundView";
import { Button, classes } from "../controls/controls";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";
import { moveBetweenLines } from "../quote/currentLine";
import { AmountField } from "./amountField";

const GOODS = [
  {
    field: "uncollected",
    title: "Not collected",
    help: "Never handed over: taken off the sales order and invoice",
  },
  { field: "returned", title: "Returned", help: undefined },
  { field: "received", title: "Received", help: undefined },
] as const;

/** Table of the invoice's lines, with fields for the quantities to refund. */
export function RefundLines({ editor: { invoiceID, lines } }: { readonly editor: RefundEditor }) {
  const hasGoods = lines.some(({ goods }) => goods !== null);
  return (
    <div className={classes("refund-lines", hasGoods && "with-goods")}>
      <header>
        <Button small title="Choose all that can still be refunded" onClick={() => send("refundEverything", invoiceID)}>
          Everything
        </Button>
        <p className="caption figure">Refund</p>
        {hasGoods &&
          GOODS.map(({ field, title, help }) => (
            <p key={field} className="caption figure" title={help}>
              {title}
            </p>
          ))}
      </header>
      <ul className="lines-between line-above line-below" data-arrows onKeyDown={moveBetweenLines}>
        {lines.map(line => (
          <Line key={line.id} invoiceID={invoiceID} line={line} hasGoods={hasGoods} />
        ))}
      </ul>
    </div>
  );
}

interface LineProps {
  readonly invoiceID: string;
  readonly line: RefundEditorLine;
  /** True if the table has columns for returned goods. */
  readonly hasGoods: boolean;
}

function Line({ invoiceID, line, hasGoods }: LineProps) {
  const { id, name, distinctTitle, detail, quantity, goods } = line;
  const units = (field: UnitField) => ({
    invoiceID,
    field: AMOUNT_FIELDS.line(id, field),
    onCommit: (text: string) => send("refundLine", invoiceID, id, field, text),
  });
  return (
    <li>
      <p className="refund-line-name">{name}</p>
      <p className="caption refund-line-detail">{detail}</p>
      <Whose name={distinctTitle}>
        <AmountField {...units("quantity")} label="Refund quantity of" value={quantity} />
        {goods &&
          GOODS.map(({ field, title }) => (
            <AmountField key={field} {...units(field)} label={`${title} quantity of`} value={goods[field]} />
          ))}
      </Whose>
      {!goods && hasGoods && <p className="caption refund-no-goods">Its balance goes down; nothing comes back</p>}
    </li>
  );
}
