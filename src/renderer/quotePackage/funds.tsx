import type { FundRow, PackageFigureRow, PackageFunds } from "../../core/quotePackage/packageView";
import { Button, Checkbox, Dropdown, Spinner } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Section } from "../panel/detail";
import { send } from "../panel/send";

const WHAT_THEY_ARE =
  "Paid retainer invoices not yet used on an invoice (such as a measurement fee), open credit notes, unused payments and Square gift cards of this customer. One you tick is deducted from the quote you choose, which lowers that quote's line; a credit stays open in Books for the final invoice.";

interface FundsProps {
  readonly funds: PackageFunds;
  /** Quotes of the package that a deposit or credit can be deducted from. */
  readonly quotes: readonly PackageFigureRow[];
}

export function Funds({ funds, quotes }: FundsProps) {
  return (
    <Section title="Deposits and credits">
      {funds.problem && <p className="caption warning">{funds.problem}</p>}
      <ul className="package-rows">
        {funds.rows.map(fund => (
          <Fund key={fund.id} fund={fund} quotes={quotes} />
        ))}
      </ul>
      <GiftCardSearch funds={funds} />
      <p className="caption package-note">{WHAT_THEY_ARE}</p>
    </Section>
  );
}

function Fund({ fund, quotes }: { readonly fund: FundRow; readonly quotes: FundsProps["quotes"] }) {
  const { id, label, details, deduction } = fund;
  return (
    <li>
      <Checkbox
        checked={deduction !== null}
        label={
          <span className="package-label">
            {label}
            <span className="caption one-line" title={details}>
              {details}
            </span>
          </span>
        }
        onChange={() => send("toggleDeduction", id)}
      />
      {deduction && (
        <>
          <span>
            <span className="figure">{deduction.amount}</span> from
          </span>
          <Dropdown
            title={`Quote ${label} is deducted from`}
            showsTitle={false}
            small
            value={deduction.estimateID}
            options={quotes.map(quote => ({ value: quote.id, title: quote.number }))}
            onChange={quoteID => send("moveDeduction", id, quoteID)}
          />
        </>
      )}
    </li>
  );
}

function GiftCardSearch({ funds: { giftCardNumber, isFindingCard, canFindCard } }: { readonly funds: PackageFunds }) {
  const find = () => send("findGiftCard");
  return (
    <div className="button-row">
      <TextField
        value={giftCardNumber}
        placeholder="Gift card number"
        label="Square gift card number"
        width={180}
        locked={isFindingCard}
        onChange={text => send("setGiftCardNumber", text)}
        onCommit={find}
        onLeave={() => {}}
      />
      <Button
        title="Find the customer's Square gift card by the number on the card"
        locked={!canFindCard}
        onClick={find}
      >
        Add gift card
      </Button>
      {isFindingCard && <Spinner mini title="Finding the gift card" />}
    </div>
  );
}
