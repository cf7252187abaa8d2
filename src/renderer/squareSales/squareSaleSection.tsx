import type { SquareSaleSection as SectionState } from "../../core/squareSales/squareSalesView";
import { Button } from "../controls/controls";
import { Section } from "../panel/detail";
import { send } from "../panel/send";

/** A sale of Square Register becomes the document's payment. */
export function SquareSaleSection({ squareSale: { canClaim, hint } }: { readonly squareSale: SectionState }) {
  return (
    <Section title="Square sale">
      <Button disabled={!canClaim} title={hint} onClick={() => send("openSquareClaim")}>
        Claim Square sale…
      </Button>
    </Section>
  );
}
