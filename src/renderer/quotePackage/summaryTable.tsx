import type { PackageFigureRow, PackageFigures } from "../../core/quotePackage/packageView";
import { Amount } from "../controls/controls";
import { TextField } from "../controls/fields";
import { send } from "../panel/send";

/**
 * Table of the quotes with their amounts, which is also on the first page of the PDF. The user can change the amounts
 * due now.
 */
export function SummaryTable({ figures }: { readonly figures: PackageFigures }) {
  const { rows, total, earlier, deducted, dueNow } = figures;
  return (
    <>
      <table className="package-table">
        <thead className="caption">
          <tr>
            <th>Quote</th>
            <th className="figure">Total</th>
            <th className="figure">Billed earlier</th>
            <th className="figure">Deducted</th>
            <th className="figure">Due now</th>
          </tr>
        </thead>
        <tbody>
          {rows.map(row => (
            <Row key={row.id} row={row} />
          ))}
        </tbody>
        <tfoot>
          <tr className="selectable">
            <th>Package</th>
            <Figures total={total} earlier={earlier} deducted={deducted} />
            <td className="figure">
              <strong>
                <Amount text={dueNow} />
              </strong>
            </td>
          </tr>
        </tfoot>
      </table>
      <p className="caption package-note">
        Lower an amount due now to take a deposit or credit on that quote. The package PDF opens with this summary; each
        quote's own PDF follows in this order.
      </p>
    </>
  );
}

function Row({ row: { id, number, charge, ...figures } }: { readonly row: PackageFigureRow }) {
  return (
    <tr>
      <th className="document-number">{number}</th>
      <Figures {...figures} />
      <td className="figure">
        <TextField
          isFigure
          width={110}
          value={charge}
          placeholder="Amount"
          label={`Due now for quote ${number}`}
          onChange={text => send("setPackageCharge", id, text)}
        />
      </td>
    </tr>
  );
}

type FiguresProps = Pick<PackageFigures, "total" | "earlier" | "deducted">;

function Figures({ total, earlier, deducted }: FiguresProps) {
  return [total, earlier, deducted].map((text, column) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the columns stay as they are
    <td key={column} className="figure">
      <Amount text={text} />
    </td>
  ));
}
