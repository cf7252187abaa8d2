/*
 * Routes the page's sales order requests to three places: the pipeline for the list, `salesOrders`
 * for moving between orders, and `reviews` for checking, fixing and submitting a quote. Actions on
 * a reviewed quote go through `forQuote`, so a quote must have been checked before it can be
 * fixed, overridden or submitted. The handlers then check their remaining arguments themselves.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { CHOICE_FIXES, CONTACT_FIXES } from "../../core/salesOrders/salesOrderCheck";
import type { SalesOrdersIntents } from "../../core/salesOrders/salesOrdersView";
import { isOneOf } from "../../core/values/equal";
import { withText } from "../bridge/arguments";

export function salesOrdersIntents(app: AppModel): IntentTable<SalesOrdersIntents> {
  const { salesOrders } = app;
  const { pipeline, reviews } = salesOrders;
  /** Wraps an action on a quote, so that it is ignored unless the quote is visible and has been checked. */
  const forQuote =
    (act: (quoteID: string, ...rest: unknown[]) => void) =>
    (quoteID: unknown, ...rest: unknown[]): void => {
      // This comes first, so `reviews` is asked only about a string ID of a quote in sight.
      if (typeof quoteID !== "string" || !salesOrders.isInSight(quoteID)) return;
      if (reviews.of(quoteID).view) act(quoteID, ...rest);
    };
  return {
    showSalesOrders: () => pipeline.open(),
    closeSalesOrders: () => salesOrders.close(),
    refreshSalesOrders: () => pipeline.refresh(),
    openSalesOrder: withText(id => salesOrders.open(id)),
    findSalesOrder: withText(number => salesOrders.find(number)),
    backToSalesOrders: () => salesOrders.backToList(),
    checkSalesOrder: () => {
      // Takes the quote from the app and not from the page. It can't use `forQuote`, which demands
      // an earlier check and would block the first one.
      if (app.shownQuote) reviews.check(app.shownQuote.id);
    },
    recheckSalesOrder: forQuote(id => reviews.check(id)),
    typeSalesOrderFix: forQuote((id, field, text) => {
      // There may be no fixes for the quote, in which case the typing is dropped.
      if (typeof field === "string" && typeof text === "string") reviews.fixes(id)?.type(field, text);
    }),
    shipSalesOrderToBilling: forQuote(id => reviews.fixes(id)?.shipToBilling()),
    fixSalesOrderContact: forQuote((id, fix) => {
      // Contact fixes and choices are both saved by `reviews.save`, but each request accepts only
      // the fixes in its own list.
      if (isOneOf(CONTACT_FIXES, fix)) reviews.save(id, fix);
    }),
    chooseSalesOrder: forQuote((id, fix) => {
      if (isOneOf(CHOICE_FIXES, fix)) reviews.save(id, fix);
    }),
    acknowledgeSalesOrder: forQuote((id, checkID, isOn) => {
      // Anything but `true` takes the acknowledgement back.
      if (typeof checkID === "string") reviews.acknowledge(id, checkID, isOn === true);
    }),
    overrideSalesOrder: forQuote((id, checkID, reason) => {
      if (typeof checkID === "string" && typeof reason === "string") reviews.override(id, checkID, reason);
    }),
    useSalesOrderFixes: forQuote(id => reviews.useTyped(id)),
    submitSalesOrder: forQuote(id => reviews.submit(id)),
    showSalesOrderInTessan: forQuote(id => salesOrders.openSalesOrder(id)),
  };
}
