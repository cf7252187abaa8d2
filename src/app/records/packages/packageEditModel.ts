/*
 * Connects the generic editor to packages: it reads a package, checks the form, writes the changes
 * and shows the saved document in the package list. Outside the demo, requests go through
 * `access.ask` with the "catalog" grant. In the demo, `saved` stores the full view under the new
 * document object, and the next `read` of that object finds it there.
 */
import { Document, type DocumentRecord } from "../../../core/documents/document";
import {
  documentWithPackageView,
  packageViewFromDocument,
  packageViewWithInput,
} from "../../../core/records/packages/packageDocument";
import { checkedPackage, type PackageEditForm, packageFormFromView } from "../../../core/records/packages/packageForm";
import { PACKAGE_EDIT_FIELDS, type PackageInput } from "../../../core/records/packages/packageInput";
import { packageForEditing, savePackage } from "../../../core/records/packages/packageRequests";
import type { PackageEditView, PackageShipment } from "../../../core/records/packages/packageView";
import { isOneOf } from "../../../core/values/equal";
import type { CheckedForm } from "../editorModel";
import { InventoryEditModel } from "../inventoryEditModel";

/**
 * Stands in for a shipment when `isTyped` compares a form with a package that has none.
 */
const NOT_SHIPPED: PackageShipment = { number: "", date: "", carrier: "", trackingNumber: "", notes: "" };

export class PackageEditModel extends InventoryEditModel<DocumentRecord, PackageEditForm, PackageInput> {
  /** Full data of packages edited in demo mode. Demo documents themselves lack some of the fields. */
  private readonly demoPackages = new WeakMap<DocumentRecord, PackageEditView>();

  update(field: string, text: string): void {
    if (isOneOf(PACKAGE_EDIT_FIELDS, field)) this.edit(form => ({ ...form, [field]: text }));
  }

  protected nameOf(packed: DocumentRecord) {
    return { what: "Package", name: Document.displayNumber(packed), id: packed.id, customerID: packed.customerID };
  }

  protected async read(document: DocumentRecord, signal: AbortSignal): Promise<PackageEditView> {
    // The lookup is by object identity. A document that wasn't saved in the demo has no entry, so
    // its view is built from the document itself.
    if (this.isDemo) return this.demoPackages.get(document) ?? packageViewFromDocument(document);
    return this.access.ask("catalog", ({ client, zoho }) =>
      packageForEditing(client, zoho.organizationID, document.id, signal),
    );
  }

  protected formOf(read: PackageEditView): PackageEditForm {
    return packageFormFromView(read);
  }

  protected check(form: PackageEditForm): CheckedForm<PackageInput> {
    return checkedPackage(form);
  }

  /** True if the user has changed any field, even one that has been locked since then. */
  protected override isTyped({ read, ...typed }: PackageEditForm): boolean {
    // The form is compared as if the details were open and a shipment existed. Otherwise, notes
    // typed before a colleague shipped the package would stop counting as a change once
    // `detailsEditable` is false, and the editor could be closed as if it held no work.
    return super.isTyped({
      ...typed,
      read: { ...read, detailsEditable: true, shipment: read.shipment ?? NOT_SHIPPED },
    });
  }

  protected async write(_: DocumentRecord, { read }: PackageEditForm, input: PackageInput): Promise<PackageEditView> {
    if (this.isDemo) return packageViewWithInput(read, input);
    return this.access.ask("catalog", ({ client, zoho }) => savePackage(client, zoho.organizationID, read, input));
  }

  protected override outdated({ id }: DocumentRecord, settlingTime: number): void {
    // Passes no changed fields, just the ID and the settling time, because what Zoho has now isn't
    // known here.
    this.app.documents.packages.changedInZoho(id, {}, settlingTime);
  }

  protected saved({ id }: DocumentRecord, saved: PackageEditView): void {
    const { packages } = this.app.documents;
    // The saved view is merged into the document in the list, which keeps what the view doesn't
    // cover. If the list no longer has the package, there is nothing to update.
    const before = packages.record(id);
    if (before) {
      const document = documentWithPackageView(before, saved);
      packages.showSaved(document);
      // The key must be the same object that was given to `showSaved`, since that is the one the
      // next edit starts from. Being weak, the map doesn't keep replaced documents alive.
      if (this.isDemo) this.demoPackages.set(document, saved);
    }
  }
}
