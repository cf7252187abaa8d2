/*
 * Turns the loaded Shopify orders into the texts and tones that their sheet displays.
 * `shopifyOrdersState` reads the list and the open order from the model and adds the status texts
 * from `listFrame`. Each order becomes a short row, and the open one also gets a detail view with
 * its facts, payments and refunds. Nothing is stored here: the state is built anew from the model
 * on each call.
 */
import type { CheckoutTone } from "../../core/checkout/checkoutView";
import type { SaleRow } from "../../core/salesHistory/saleRow";
import { timeAgo } from "../../core/shop/timeAgo";
import { bookkeepingLabel, needsAttention } from "../../core/shopifyOrders/bookkeeping";
import { ShopifyLabels } from "../../core/shopifyOrders/shopifyLabels";
import type { ShopifyOrder, ShopifyPayment, ShopifyRefund } from "../../core/shopifyOrders/shopifyOrder";
import type {
  ShopifyMoneyLine,
  ShopifyOrderDetail,
  ShopifyOrdersState,
} from "../../core/shopifyOrders/shopifyOrdersView";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { emptyText, listFrame } from "../shop/listFrame";

/**
 * Refunds use this table too, through `moneyLine`, so their states must be among these keys. The
 * mapped type makes the compiler demand a tone for each new payment state.
 */
const TONES: { readonly [State in ShopifyPayment["state"]]: CheckoutTone } = {
  recorded: "success",
  manual: "success",
  waiting: "secondary",
  review: "warning",
  unseen: "secondary",
};

/** Content of the sheet with the online store's orders. Null while the sheet is closed. */
export function shopifyOrdersState(app: AppModel): ShopifyOrdersState | null {
  const { list, order } = app.shopifyOrders;
  if (!list.isOpen) return null;
  const { page, hasMore } = list;
  // Read once, so that all ages in the sheet are measured from the same moment.
  const now = clock.now();
  // `empty` needs a loaded page with no rows. While `page` is null, as during the first load, the
  // length is undefined and not 0, so nobody is told that there are no orders. The rows stay in
  // the state even while an order is open over them.
  return {
    isDemo: app.connection.isDemo,
    ...listFrame(app, list, app.serviceAccess.shopifyOrdersMessage, page?.rows.length ?? 0, "order"),
    empty: page?.rows.length === 0 ? emptyText(hasMore, "No Shopify orders in the last 60 days.") : null,
    more: hasMore,
    rows: page?.rows.map(row => saleRow(row, now)) ?? [],
    order: order && orderDetail(order, now),
  };
}

/**
 * `state` is blank and `problem` null because the badge and its tone already carry the bookkeeping
 * status.
 */
function saleRow(order: ShopifyOrder, now: number): SaleRow {
  const { id, name, total, currency, createdAt, customer } = order;
  return {
    id,
    title: name,
    badge: bookkeepingLabel(order),
    tone: needsAttention(order) ? "warning" : "secondary",
    state: "",
    amount: Format.price(total, currency),
    customer: customer?.label ?? "",
    details: `${ShopifyLabels.payment(order)} · ${ShopifyLabels.fulfillment(order)}`,
    when: timeAgo(createdAt, now),
    problem: null,
    open: "Open order",
  };
}

function orderDetail(order: ShopifyOrder, now: number): ShopifyOrderDetail {
  const { id, name, createdAt, currency, total, refunded, customer, salesOrder, invoice } = order;
  // A fact without a value is left blank here and filtered out below. An order with nothing
  // refunded, for example, has no "Refunded" line.
  const facts = [
    { label: "Placed", value: createdAt === null ? "" : Format.dateShort(createdAt) },
    { label: "Payment", value: ShopifyLabels.payment(order) },
    { label: "Fulfillment", value: ShopifyLabels.fulfillment(order) },
    { label: "Refunded", value: refunded.isZero() ? "" : Format.price(refunded, currency) },
    { label: "Customer", value: ShopifyLabels.linked(customer) },
    { label: "Sales order", value: ShopifyLabels.linked(salesOrder) },
    { label: "Invoice", value: ShopifyLabels.linked(invoice) },
  ];
  // The spread of `moneyLine` has to come first, because a refund then replaces `when` with a text
  // that also contains its ID.
  return {
    id,
    name,
    total: Format.price(total, currency),
    facts: facts.filter(({ value }) => value !== ""),
    payments: order.payments.map(payment => ({
      ...moneyLine(payment, payment.processedAt, currency, now),
      title: ShopifyLabels.gateway(payment),
      state: ShopifyLabels.paymentState(payment),
    })),
    refunds: order.refunds.map(refund => ({
      ...moneyLine(refund, refund.createdAt, currency, now),
      title: "Refund",
      when: joinPresent([timeAgo(refund.createdAt, now), `ID ${refund.id}`], " · "), // The user has to enter this ID in the refund's reference in Books.
      state: ShopifyLabels.refundState(refund),
    })),
  };
}

/**
 * Builds what payments and refunds have in common. The callers add `title` and `state`, whose
 * labels differ between the two.
 */
function moneyLine(
  { id, amount, state, note }: ShopifyPayment | ShopifyRefund,
  time: number | null,
  currency: string,
  now: number,
): Omit<ShopifyMoneyLine, "title" | "state"> {
  return { id, amount: Format.price(amount, currency), when: timeAgo(time, now), tone: TONES[state], note };
}
