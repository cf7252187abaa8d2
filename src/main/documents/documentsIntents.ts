import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { DocumentsIntents } from "../../core/documents/documentsView";

export function documentsIntents(app: AppModel): IntentTable<DocumentsIntents> {
  return {
    selectDocument: id => app.activeDocument?.selectByID(id),
    setStatusFilter: status => {
      if (typeof status === "string" && app.activeDocument) app.activeDocument.statusFilter = status;
    },
    takeMoneyStep: (id, section) => {
      if (id === app.shownDocument?.id && typeof section === "string") app.moneySteps.take(section);
    },
    syncPayments: () => {
      app.paymentCheck.refresh(); // Reads only this customer's payments first, because a sync of the whole list can take minutes.
      app.documents.paymentsReceived.sync();
      for (const kind of ["invoices", "paymentsReceived"] as const) app.documents[kind].readDue();
    },
  };
}
