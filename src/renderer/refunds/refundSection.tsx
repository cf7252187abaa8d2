import type { RefundSection as SectionState } from "../../core/refunds/refundView";
import { Section, SetupMessage } from "../panel/detail";

/** What goes back of an invoice. */
export function RefundSection({ refund: { message, showSettings } }: { readonly refund: SectionState }) {
  return (
    <Section title="Refunds and exchanges">
      {message && <SetupMessage text={message} showSettings={showSettings} />}
    </Section>
  );
}
