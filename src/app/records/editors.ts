import { RecordKind } from "../../core/records/recordKind";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { CustomerEditModel } from "./customers/customerEditModel";
import { PendingSalespeople } from "./documents/pendingSalespeople";
import { RecordEditModel } from "./documents/recordEditModel";
import { EditAccess } from "./editAccess";
import type { EditorSurroundings } from "./editorModel";
import { ItemEditModel } from "./items/itemEditModel";
import { PackageEditModel } from "./packages/packageEditModel";
import { PaymentEditModel } from "./payments/paymentEditModel";
import { SalesReturnEditModel } from "./salesReturns/salesReturnEditModel";

type AnyEditor =
  RecordEditModel | CustomerEditModel | PaymentEditModel | SalesReturnEditModel | ItemEditModel | PackageEditModel;

/** The editors of what Zoho holds. One is open at a time, over whatever the panel shows. */
export class Editors {
  readonly pendingSalespeople: PendingSalespeople;
  readonly record: RecordEditModel;
  readonly customer: CustomerEditModel;
  readonly payment: PaymentEditModel;
  readonly salesReturn: SalesReturnEditModel;
  readonly item: ItemEditModel;
  readonly package: PackageEditModel;
  private readonly all: readonly AnyEditor[];

  constructor(private readonly app: EditorSurroundings & Pick<AppModel, "activeDocument" | "customers" | "items">) {
    const access = new EditAccess(app.serviceAccess);
    this.pendingSalespeople = new PendingSalespeople(app.options.storage);
    this.record = new RecordEditModel(app, access, this.pendingSalespeople);
    this.customer = new CustomerEditModel(app, access, saved => {
      const customer = app.customers.applyEdit(saved);
      if (customer) app.quote.customer.customerEdited(customer);
      return customer;
    });
    this.payment = new PaymentEditModel(app, access);
    this.salesReturn = new SalesReturnEditModel(app, access);
    this.item = new ItemEditModel(app, access);
    this.package = new PackageEditModel(app, access);
    this.all = [this.record, this.customer, this.payment, this.salesReturn, this.item, this.package];
  }

  get open(): AnyEditor | null {
    return this.all.find(editor => editor.isOpen) ?? null;
  }

  /** For a quit: done when the save under way has been answered, and an item's is on the disk. */
  get settled(): Promise<void> | null {
    return this.all.map(editor => editor.settled).find(settled => settled !== null) ?? null;
  }

  /** Opens the editor of what is selected. Nothing happens while the composer is shown. */
  editSelected(): void {
    const { activeDocument, customers, items, quote, search } = this.app;
    if (quote.isPresented || this.open) return;
    if (search.mode === "customers" && customers.selected) this.customer.open(customers.selected);
    if (search.mode === "items" && items.selected) this.item.open(items.selected);
    const document = activeDocument?.selected;
    if (!document) return;
    const kind = RecordKind.editedFrom(document.kind);
    if (kind) this.record.open({ kind, document });
    else if (document.kind === "paymentsReceived") this.payment.open(document);
    else if (document.kind === "salesReturns") this.salesReturn.open(document);
    else if (document.kind === "packages") this.package.open(document);
  }

  /** Opens the record again. */
  putAside(): Comeback | null {
    const bring = this.open?.resumption;
    return bring ? { overPanel: true, bring } : null;
  }

  /** Somebody signs out. */
  forget(): void {
    this.pendingSalespeople.clear();
  }

  reset(): void {
    for (const editor of this.all) editor.reset();
  }
}
