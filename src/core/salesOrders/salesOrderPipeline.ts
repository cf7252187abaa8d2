import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import { PlandrelError } from "../plandrel/plandrelError";
import { Format } from "../values/format";
import { type JSONObject, objectValue } from "../values/json";
import { joinPresent } from "../values/text";
import { booksID, countOf, shownText, timeOf } from "./answerFields";
import type { CheckLevel } from "./salesOrderCheck";
import { SalesOrderState } from "./salesOrderState";

/** Paid quotes with the state of their sales orders, in the order in which the service lists them. */
export interface SalesOrderPipeline {
  readonly entries: readonly SalesOrderEntry[];
}

export interface SalesOrderEntry {
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerName: string;
  readonly state: SalesOrderState;
  readonly errors: number;
  readonly warnings: number;
  /** Empty until the sales order exists. */
  readonly salesOrderNumber: string;
  readonly updatedAt: number | null;
}

/** Tile above the list with the number of quotes in a certain state, such as "Blocked". */
interface PipelineTile {
  readonly label: string;
  /** Number of quotes in the group that `label` names, such as "Blocked". Null until the list of quotes has loaded. */
  readonly count: number | null;
  readonly tone: CheckLevel | "info";
}

const TILES: readonly (Omit<PipelineTile, "count"> & { readonly states: readonly SalesOrderState[] })[] = [
  { label: "Paid, to check", tone: "info", states: ["unchecked"] },
  { label: "Blocked", tone: "error", states: ["blocked"] },
  { label: "Ready to submit", tone: "warning", states: ["ready", "checking", "submitting", "uncertain"] },
  { label: "Submitted", tone: "pass", states: ["submitted"] },
];

export const SalesOrderPipeline = {
  tiles: (pipeline: SalesOrderPipeline | null): readonly PipelineTile[] =>
    TILES.map(({ states, ...tile }) => ({
      ...tile,
      count: pipeline?.entries.filter(({ state }) => states.includes(state)).length ?? null,
    })),

  /** "Blocked · 2 errors · 1 warning" */
  summary({ state, salesOrderNumber, errors, warnings }: SalesOrderEntry): string {
    const counts = [errors > 0 && Format.counted(errors, "error"), warnings > 0 && Format.counted(warnings, "warning")];
    return joinPresent([SalesOrderState.label(state), salesOrderNumber, ...counts.map(count => count || "")], " · ");
  },
};

/** Lists what creating a sales order has changed in Zoho: the order and its quote. Empty if the entry has no order yet. */
export function listedOrderInZoho({ estimateID, state, salesOrderNumber, updatedAt }: SalesOrderEntry): ZohoWork {
  const orders = madeDocument("salesOrders", salesOrderNumber);
  const documents = orders.length > 0 ? [...orders, ...madeDocument("quotes", null, estimateID)] : [];
  return { id: `listed ${estimateID}`, step: state, since: updatedAt, documents };
}

/** Reads the list of paid quotes from a response. Skips entries without a valid quote ID. */
export function salesOrderPipeline(answer: JSONObject, organizationID: string): SalesOrderPipeline {
  if (booksID(answer.organizationId) !== organizationID || !Array.isArray(answer.entries)) {
    throw new PlandrelError("unavailable", "The Plandrel returned sales orders Tessan could not read. Try again.");
  }
  return { entries: answer.entries.flatMap(entry) };
}

function entry(value: unknown): readonly SalesOrderEntry[] {
  const row = objectValue(value) ?? {};
  const estimateID = booksID(row.estimateId);
  if (estimateID === null) return [];
  return [
    {
      estimateID,
      estimateNumber: shownText(row.estimateNumber, 100),
      customerName: shownText(row.customerName, 200),
      state: SalesOrderState.parse(row.state),
      errors: countOf(row.errors) ?? 0,
      warnings: countOf(row.warnings) ?? 0,
      salesOrderNumber: shownText(row.salesOrderNumber, 100),
      updatedAt: timeOf(row.updatedAt),
    },
  ];
}
