/*
 * Draws the rows for a quote's charges from the quote's state. The amounts arrive as finished text
 * in `totals`, and no sums are done here. Each choice or typed text goes out through `send`, and
 * the rows show the outcome when a new state comes back. The state also decides which rows and
 * fields appear, above all through the discount kind, the tax mode and the location mode.
 */
import type { Choice } from "../../core/controls/choice";
import type { DiscountKind, QuoteChargesState, QuoteTotals } from "../../core/quote/quoteView";
import { Button, classes, Segmented, Spinner } from "../controls/controls";
import { send } from "../panel/send";
import { Charge, Menu, type MenuProps, Problem, TotalRow, Waiting } from "./chargeRows";
import { PictureTax } from "./pictureTax";
import { Section } from "./section";
import { Shipping } from "./shipping";

interface ChargesProps {
  readonly quote: QuoteChargesState & { readonly totals: QuoteTotals };
}

const DISCOUNT_KINDS: readonly Choice<DiscountKind>[] = [
  { value: "none", title: "None" },
  { value: "amount", title: "Fixed amount" },
  { value: "percentage", title: "Percentage" },
];

/** Discount, tax, shipping, price list and location. The amounts align with those of the lines. */
export function ChargesSection({ quote }: ChargesProps) {
  return (
    <Section
      title="Discount, tax & shipping"
      class="quote-rows quote-charges"
      disabled={quote.chargesDisabled}
      canWait={quote.chargesCanWait}
      aside={quote.pricing && <Waiting text="Loading Books prices…" />}
    >
      <TotalRow label="Subtotal" value={quote.totals.subtotal} />
      <Discount quote={quote} />
      <Tax quote={quote} />
      <Shipping quote={quote} amount={quote.totals.shipping} />
      <PriceList quote={quote} />
      <Location quote={quote} />
    </Section>
  );
}

function PriceList({ quote }: ChargesProps) {
  const { priceListSyncHint: awaited } = quote;
  // The row is locked by itself only while the section as a whole isn't disabled, so the two never
  // apply at once. While a sync hint is present, the caption stays in the layout with the class
  // `unseen`, and the hint shares its place.
  return (
    <>
      <TotalRow label="Books price list" locked={quote.priceListDisabled && !quote.chargesDisabled}>
        <Menu
          title="Books price list"
          value={quote.priceListID}
          options={quote.priceListOptions}
          onChange={id => send("selectPriceList", id)}
        />
      </TotalRow>
      <div className="one-place row-note">
        <p className={classes("caption", awaited !== null && "unseen")}>
          Choosing a list applies current Books prices. Custom lines keep their rates. Choosing no list keeps current
          rates.
        </p>
        {awaited && (
          <p className="caption">
            <Spinner mini /> {awaited}
          </p>
        )}
      </div>
    </>
  );
}

function Discount({ quote }: ChargesProps) {
  const { discountKind: kind, totals } = quote;
  // The pattern puts a minus sign before an amount that has a digit from 1 to 9: "$12.00" becomes
  // "−$12.00", while "$0.00" stays as it is. The field's `key` makes a new field for each discount
  // kind, so that what the field holds for a fixed amount isn't kept for a percentage.
  return (
    <>
      <TotalRow label="Pre-tax discount" value={totals.discount?.replace(/^(?=.*[1-9])/, "−")} valueLabel="Discount">
        <Menu
          title="Pre-tax discount"
          value={kind}
          options={DISCOUNT_KINDS}
          onChange={next => send("setDiscountKind", next)}
        />
        {kind !== "none" && (
          <Charge
            key={kind}
            label={quote.discountLabel}
            placeholder="0"
            value={quote.discountText}
            invalid={quote.discountError !== null}
            onChange={text => send("setDiscountText", text)}
          />
        )}
      </TotalRow>
      {kind !== "none" && (
        <div className="one-place row-note">
          <p className={classes("caption", quote.discountError !== null && "unseen")}>
            Applies to the item subtotal before tax; shipping is excluded.
          </p>
          <Problem text={quote.discountError} />
        </div>
      )}
    </>
  );
}

function Tax({ quote }: ChargesProps) {
  const { taxMode, pictureTax, totals } = quote;
  const menu = taxMenu(quote);
  // The first match wins: the picture's tax, then a missing tax, then the ordinary row. Without a
  // menu, as in the mode "none", the row takes its label from `totals.taxLabel`. The menu's `key`
  // makes a new menu for each mode, so that a chosen rate isn't kept as the value among the
  // exemptions.
  return (
    <>
      <TotalRow label="Tax treatment">
        <Segmented
          label="Tax treatment"
          value={taxMode}
          options={quote.taxModes}
          onChange={mode => send("setTaxMode", mode)}
        />
      </TotalRow>
      {pictureTax ? (
        <PictureTax tax={pictureTax} totals={totals} />
      ) : quote.needsTaxSelection ? (
        <MissingTax />
      ) : (
        <TotalRow label={menu?.title ?? totals.taxLabel} value={totals.tax} valueLabel={totals.taxLabel}>
          {menu && <Menu key={taxMode} {...menu} />}
        </TotalRow>
      )}
    </>
  );
}

/**
 * Picks the value, the options and the message that belong to the tax mode. Null means that the
 * mode has nothing to choose, and `Tax` then shows its row without a menu.
 */
function taxMenu({
  taxMode,
  taxID,
  taxOptions,
  exemptionID,
  exemptionOptions,
}: QuoteChargesState): MenuProps<string> | null {
  switch (taxMode) {
    case "tax":
      return { title: "Zoho tax rate", value: taxID, options: taxOptions, onChange: id => send("selectTax", id) };
    case "exempt":
      return {
        title: "Zoho exemption",
        value: exemptionID,
        options: exemptionOptions,
        onChange: id => send("selectExemption", id),
      };
    // There is no default case, so strict TypeScript reports a mode that is added later and has no
    // case here.
    case "none":
    case "picture":
    case null:
      return null;
  }
}

/** Replaces the tax row if the quote's tax isn't among the taxes loaded from Books. */
function MissingTax() {
  // Neither button picks a rate: one asks for the choices to be synced, the other switches the tax
  // mode to "none", as the control above can. The row gets no value, so it shows no amount.
  return (
    <TotalRow label="Zoho tax rate" hint="The quote's Books tax setting is not in the synced choices.">
      <Button small onClick={() => send("syncQuoteChoices")}>
        Sync choices
      </Button>
      <Button small onClick={() => send("setTaxMode", "none")}>
        Use no tax for this quote
      </Button>
    </TotalRow>
  );
}

/**
 * Shows the quote's location in Books, or a menu to choose one. While the locations are loading, an empty row keeps the
 * space.
 */
function Location({ quote }: ChargesProps) {
  const { locationMode, locationID, locationOptions, locationName } = quote;
  // The price list's sync hint also serves as the sign that locations are still loading. If it is
  // null, nothing is drawn and no space is kept.
  if (locationMode === "none") return quote.priceListSyncHint && <div className="total-row" />;
  // In the mode "label" the location is plain text and can't be changed here.
  return (
    <TotalRow label="Books location">
      {locationMode === "label" ? (
        locationName
      ) : (
        <Menu
          title="Books location"
          value={locationID}
          options={locationOptions}
          onChange={id => send("selectLocation", id)}
        />
      )}
    </TotalRow>
  );
}
