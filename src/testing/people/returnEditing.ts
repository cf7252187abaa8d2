/*
 * Sets up a sales return in an in-memory service and drives the app's editor of that return as a
 * user would. An instance comes from one of the two async factory methods, which wait for open()
 * before they hand it over. The getters then build on each other, from the open sheet to the
 * return's fields to its first receipt, and throw when a stage is missing. What was sent is read
 * from the requests that the service has recorded, not from the editor.
 */
import type { AppModel } from "../../app/appModel";
import { salesReturnEditState } from "../../app/records/salesReturns/salesReturnEditState";
import type { DocumentRecord } from "../../core/documents/document";
import type {
  ReceiptFields,
  SalesReturnEditState,
  SalesReturnFields,
} from "../../core/records/salesReturns/salesReturnEditView";
import { type JSONObject, objectValue } from "../../core/values/json";
import { MemoryService } from "../service/memoryService";
import { SAVE_RETURN } from "../service/records/salesReturns";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { AtEditor } from "./atPanel";
import { lookUp, officeModelAt } from "./office";

const ITEMS = [zohoItem("4001", "B15", 5), zohoItem("4002", "W30", 5, { rate: 50 })] as const;

/**
 * Test data: Ann Smith returns two bases (601) for $189 each and a wall cabinet (602) for $50. One base was already
 * received (801).
 */
export function annsReturn(changes: JSONObject = {}): ZohoRecords {
  // The same ITEMS fill the catalog and the lines, so the lines refer to items that exist.
  const zoho = new ZohoRecords(ITEMS);
  const [base, wall] = [zohoLine("601", ITEMS[0], 2), zohoLine("602", ITEMS[1])];
  const receipt = { receive_id: "801", receive_number: "RR-00001", date: "2026-01-09", notes: "Carton crushed. " };
  zoho.of(Documents).add(
    "salesReturns",
    zohoDocument("salesReturns", "501", {
      ...{ reason: "Damaged in transit", currency_code: "USD", line_items: [base, wall] },
      salesreturnreceives: [{ ...receipt, line_items: [{ ...base, quantity: 1 }] }],
      ...changes,
    }),
  );
  return zoho;
}

export class ReturnEditing extends AtEditor {
  /**
   * Runs after the base constructor, which has to set `app` first.
   */
  readonly editor = this.app.editors.current.salesReturn;

  static async at(service = new MemoryService(annsReturn())): Promise<ReturnEditing> {
    // A constructor can't wait, so the lookup has to finish before the instance is made.
    const at = new ReturnEditing(await lookUp(officeModelAt(service), "salesReturns"), service);
    await at.open();
    return at;
  }

  static async inDemo(app: AppModel): Promise<ReturnEditing> {
    // The app was built before this service existed, so `saves` can't be relied on to show its
    // requests.
    const at = new ReturnEditing(app, new MemoryService(new ZohoRecords()));
    await at.open();
    return at;
  }

  get document(): DocumentRecord {
    const { selected } = this.app.documents.salesReturns;
    if (!selected) throw new Error("No return is selected.");
    return selected;
  }

  /**
   * Asks for the state again at each access, so read it anew after a step instead of keeping an
   * earlier result.
   */
  get sheet(): SalesReturnEditState {
    const sheet = salesReturnEditState(this.app, this.editor);
    if (!sheet) throw new Error("The editor is closed.");
    return sheet;
  }

  get fields(): SalesReturnFields {
    const { salesReturn } = this.sheet;
    if (!salesReturn) throw new Error("The return hasn't been read.");
    return salesReturn;
  }

  get receipt(): ReceiptFields {
    const [receipt] = this.fields.receipts;
    if (!receipt) throw new Error("The return has no receipt.");
    return receipt;
  }

  /** Data of the return in each save request. */
  get saves(): readonly JSONObject[] {
    // A request without a salesReturn object counts as {}, so the length still equals the number
    // of save requests.
    return this.service.askedOf(SAVE_RETURN).map(({ body }) => objectValue(body.salesReturn) ?? {});
  }

  type(field: string, text: string): void {
    this.editor.update(field, text);
  }

  protected openSelected(): void {
    this.editor.open(this.document);
  }
}
