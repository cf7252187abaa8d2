/*
 * Gives a document two ways to Square sales: the main button sends `openSquareClaim`, and a plain
 * one beside the heading sends `showSquareSales` for the "sales" list.
 */
import type { SquareSaleSection as SectionState } from "../../core/squareSales/squareSalesView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Section } from "../panel/detail";
import { send } from "../panel/send";

/** Section of an invoice or quote with a button for claiming a Square sale as its payment. */
export function SquareSaleSection({ squareSale: { canClaim, hint } }: { readonly squareSale: SectionState }) {
  const all = (
    <Button
      kind="plain"
      small
      title="Unclaimed Square sales and the review queue"
      onClick={() => send("showSquareSales", "sales")}
    >
      All Square sales…
    </Button>
  );
  // Only the claim button depends on `canClaim`. The button in `all` still works when claiming is
  // disabled.
  return (
    <Section title="Square sale" aside={all}>
      <div className="button-row">
        <Button disabled={!canClaim} title={hint} onClick={() => send("openSquareClaim")}>
          <Icon name="creditcard" /> Claim Square sale…
        </Button>
      </div>
    </Section>
  );
}
