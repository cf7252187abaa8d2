import { itemEditState } from "../../app/records/items/itemEditState";
import { packageEditState } from "../../app/records/packages/packageEditState";
import type { DocumentRecord } from "../../core/documents/document";
import type { ItemEditState } from "../../core/records/items/itemEditView";
import type { PackageEditState } from "../../core/records/packages/packageEditView";
import type { JSONObject } from "../../core/values/json";
import { itemEditIntents } from "../../main/records/itemEditIntents";
import { packageEditIntents } from "../../main/records/packageEditIntents";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { ZohoRecords, zohoItem, zohoKit } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { AtEditor } from "./atPanel";
import { lookUp, officeModelAt } from "./office";

/** Simulated user who edits an oak door (DOOR), or a cabinet made with the door (B30x). */
export class ItemEditing extends AtEditor {
  readonly editor = this.app.editors.current.item;
  readonly type = itemEditIntents(this.editor).updateItemEdit;

  static async at(sku = "DOOR", changes: JSONObject = {}): Promise<ItemEditing> {
    const door = zohoItem("1", "DOOR", 5, { purchase_rate: 0, description: "Oak ", ...changes });
    const service = new MemoryService(new ZohoRecords([door], [zohoKit("2", "B30x", [door])]));
    const app = officeModelAt(service);
    while (!app.catalog.hasCatalog) await nextTurn();
    const at = new ItemEditing(await lookUp(app, "items", sku), service);
    await at.open();
    return at;
  }

  get sheet(): ItemEditState {
    const sheet = itemEditState(this.app, this.editor);
    if (!sheet) throw new Error("The editor is closed.");
    return sheet;
  }

  protected openSelected(): void {
    const { selected } = this.app.items;
    this.editor.close(); // The editor may already be open.
    if (selected) this.editor.open(selected);
  }
}

/** Simulated user who edits a package of two cabinets. */
export class PackageEditing extends AtEditor {
  readonly editor = this.app.editors.current.package;
  readonly type = packageEditIntents(this.editor).updatePackageEdit;

  static async at(changes: JSONObject = {}): Promise<PackageEditing> {
    const zoho = new ZohoRecords();
    const line_items = [zohoLine("601", zohoItem("1", "B30", 5), 2)];
    zoho.of(Documents).add("packages", zohoDocument("packages", "501", { line_items, ...changes }));
    const service = new MemoryService(zoho);
    const at = new PackageEditing(await lookUp(officeModelAt(service), "packages", "501"), service);
    await at.open();
    return at;
  }

  get sheet(): PackageEditState {
    const sheet = packageEditState(this.app, this.editor);
    if (!sheet) throw new Error("The editor is closed.");
    return sheet;
  }

  get shown(): DocumentRecord | null {
    return this.app.documents.packages.selected;
  }

  protected openSelected(): void {
    this.editor.close();
    if (this.shown) this.editor.open(this.shown);
  }
}
