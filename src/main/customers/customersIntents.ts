/*
 * Passes the page's customer actions to the customers model and copies single fields through the
 * app. Only an exact true includes inactive customers, and a field is copied only if both value
 * and label are text.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { CustomersIntents } from "../../core/customers/customersView";

export function customersIntents(app: AppModel): IntentTable<CustomersIntents> {
  const { customers } = app;
  return {
    selectCustomer: id => customers.selectByID(id),
    setIncludeInactive: isIncluded => {
      customers.includeInactive = isIncluded === true;
    },
    copyField: (value, label) => {
      if (typeof value === "string" && typeof label === "string") app.copy(value, label);
    },
  };
}
