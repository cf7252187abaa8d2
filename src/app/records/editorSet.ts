import { CustomerEditModel } from "./customers/customerEditModel";
import type { PendingSalespeople } from "./documents/pendingSalespeople";
import { RecordEditModel } from "./documents/recordEditModel";
import type { EditAccess } from "./editAccess";
import type { EditorSurroundings } from "./editorModel";
import { ItemEditModel } from "./items/itemEditModel";
import { PackageEditModel } from "./packages/packageEditModel";
import { PaymentEditModel } from "./payments/paymentEditModel";
import { SalesReturnEditModel } from "./salesReturns/salesReturnEditModel";

/** One editor for each type of record. At most one of them is open. */
export class EditorSet {
  readonly record: RecordEditModel;
  readonly customer: CustomerEditModel;
  readonly payment: PaymentEditModel;
  readonly salesReturn: SalesReturnEditModel;
  readonly item: ItemEditModel;
  readonly package: PackageEditModel;

  constructor(app: EditorSurroundings, access: EditAccess, pending: PendingSalespeople) {
    this.record = new RecordEditModel(app, access, pending);
    this.customer = new CustomerEditModel(app, access);
    this.payment = new PaymentEditModel(app, access);
    this.salesReturn = new SalesReturnEditModel(app, access);
    this.item = new ItemEditModel(app, access);
    this.package = new PackageEditModel(app, access);
  }

  get all() {
    const { record, customer, payment, salesReturn, item } = this;
    return [record, customer, payment, salesReturn, item, this.package] as const;
  }

  get open(): EditorSet["all"][number] | null {
    return this.all.find(editor => editor.isOpen) ?? null;
  }
}
