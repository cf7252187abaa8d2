import type { SalesOrderSection as SectionState } from "../../core/salesOrders/salesOrdersView";
import { Section, SetupMessage } from "../panel/detail";

/** A paid quote's way to a sales order. */
export function SalesOrderSection({ salesOrder }: { readonly salesOrder: SectionState }) {
  const { message, showSettings } = salesOrder;
  return (
    <Section title="Sales order">{message && <SetupMessage text={message} showSettings={showSettings} />}</Section>
  );
}
