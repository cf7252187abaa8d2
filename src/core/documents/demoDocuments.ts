import { DEMO_COMPANIES } from "../customers/demoCustomers";
import type { JSONObject } from "../values/json";
import type { DocumentRecord } from "./document";
import { DocumentKind } from "./documentKind";
import { documentRecord } from "./documentReader";

const FIRST_SALESPERSON = { salesperson_id: "460001", salesperson_name: "Sam Sample" };
const SECOND_SALESPERSON = { salesperson_id: "460002", salesperson_name: "Dana Demo" };

/** Fictional projects, each with one document of every kind. */
const PROJECTS = [
  {
    place: 1,
    customerID: "201",
    date: "2026-10-22",
    item: { sku: "B30_WS", name: "30″ White Shaker Base Cabinet" },
    quantity: 6,
    rate: "189.00",
    total: "1134.00",
    balance: "567.00",
    salesperson: FIRST_SALESPERSON,
    payment: { mode: "Check", applied: "567.00", unused: "0.00" },
  },
  {
    place: 2,
    customerID: "202",
    date: "2026-10-23",
    item: { sku: "B18_WS", name: "18″ White Shaker Base Cabinet" },
    quantity: 4,
    rate: "189.00",
    total: "756.00",
    balance: "378.00",
    salesperson: SECOND_SALESPERSON,
    payment: { mode: "Bank transfer", applied: "378.00", unused: "0.00" },
  },
  {
    place: 3,
    customerID: "203",
    date: "2026-10-26",
    item: { sku: "DB12_WS", name: "12″ White Shaker Drawer Base Cabinet" },
    quantity: 3,
    rate: "199.00",
    total: "597.00",
    balance: "298.50",
    salesperson: FIRST_SALESPERSON,
    payment: { mode: "Credit card", applied: "250.00", unused: "48.50" },
  },
] as const;

type Project = (typeof PROJECTS)[number];

/** Fields that only some kinds of documents have, in the format of Zoho's responses. */
const BODIES: { readonly [Kind in DocumentKind]: (project: Project) => JSONObject } = {
  quotes: project => ({ ...sale(project), ...project.salesperson, expiry_date: "2026-11-30" }),
  retainerInvoices: project => ({
    ...sale(project),
    total: project.balance,
    line_items: [
      {
        line_item_id: "601",
        description: "Deposit for kitchen project · Demo",
        rate: project.balance,
        item_total: project.balance,
      },
    ],
  }),
  salesOrders: project => ({ ...sale(project), ...project.salesperson }),
  invoices: project => ({ ...sale(project), ...project.salesperson, due_date: "2026-11-15" }),
  packages: project => ({
    ...sale(project),
    status: "shipped",
    total_quantity: project.quantity,
    salesorder_number: numberOf("salesOrders", project),
    shipment_order: {
      tracking_number: `DEMO-TRACK-${project.place}`,
      carrier: "Prairie Freight · Demo",
      status: "shipped",
      shipping_date: "2026-10-27",
    },
  }),
  creditNotes: project => ({ ...sale(project), ...project.salesperson }),
  paymentsReceived: project => ({
    amount: project.balance,
    unused_amount: project.payment.unused,
    payment_mode: project.payment.mode,
    invoices: [
      {
        invoice_id: idOf(project),
        invoice_number: numberOf("invoices", project),
        date: project.date,
        amount_applied: project.payment.applied,
        invoice_amount: project.total,
      },
    ],
  }),
  salesReturns(project) {
    const returned = { ...project.item, quantity: 1 };
    const isReceived = project.place === 1;
    const receipt = { receive_id: "801", receive_number: "RR-001", date: "2026-10-30" };
    return {
      salesreturn_status: isReceived ? "received" : "approved",
      salesorder_number: numberOf("salesOrders", project),
      line_items: [{ line_item_id: "701", ...returned, description: "Damaged in transit · sample", unit: "pcs" }],
      salesreturnreceives: isReceived ? [{ ...receipt, line_items: [{ line_item_id: "802", ...returned }] }] : [],
    };
  },
};

/** Fictional documents in the format of Zoho's responses, so that the demo reads them like real ones. */
export const DocumentDemoData = {
  records: (kind: DocumentKind, now: number): readonly DocumentRecord[] =>
    PROJECTS.map(project => documentRecord({ ...head(kind, project), ...BODIES[kind](project) }, kind, now, true)),
};

function head(kind: DocumentKind, project: Project): JSONObject {
  return {
    [DocumentKind.idKey(kind)]: idOf(project),
    [DocumentKind.numberKey(kind)]: numberOf(kind, project),
    customer_id: project.customerID,
    customer_name: DEMO_COMPANIES[project.customerID],
    reference_number: `Kitchen project ${project.place}`,
    date: project.date,
    currency_code: "USD",
    notes: "Fictional demo record. Connect Zoho to see your business records.",
  };
}

function sale({ place, item, quantity, rate, total, balance }: Project): JSONObject {
  const description = "Ready to assemble · sample description";
  return {
    status: place === 1 ? "draft" : "sent",
    total,
    balance,
    line_items: [{ line_item_id: "601", ...item, description, quantity, unit: "pcs", rate, item_total: total }],
  };
}

function idOf({ place }: Project): string {
  return String(500 + place);
}

function numberOf(kind: DocumentKind, { place }: Project): string {
  return `${DocumentKind.standardPrefixes(kind)[0]}-00${place}`;
}
