import { DocumentKind } from "../documents/documentKind";
import { TessanError } from "../values/errors";
import type { RelayedRequest } from "./plandrelZoho";
import { RECONNECT_BOOKS } from "./reconnect";

/**
 * Document and permission to name in the error if Zoho refuses to send an e-mail. The keys are beginnings of request
 * paths.
 */
const EMAILED_DOCUMENTS = new Map([
  ["retainerinvoices", ["retainer invoice", "invoices"]],
  ["invoices", ["invoice", "invoices"]],
  ["salesorders", ["sales order", "sales orders"]],
  ["creditnotes", ["credit note", "credit notes"]],
]);

export function isAccessDenied(error: unknown): boolean {
  return error instanceof TessanError && error.kind === "accessDenied";
}

/** Creates an error that names the permission to check in Zoho. */
export function accessDenied({ service, path, body }: RelayedRequest): TessanError {
  const [first] = path.split("/");
  const ofWrite = service === "books" && body && deniedBooksWrite(path);
  if (ofWrite) return ofWrite;
  if (service === "inventory" && first === "contacts") {
    return denied("Zoho Inventory denied customer access.", "contact permissions in Zoho Inventory");
  }
  if (service === "books" && first === "contacts") {
    return denied("Zoho Books denied customer access.", "contact permissions in Zoho Books");
  }
  if (service === "books" && /^((items|locations)(\/|$)|pricebooks$|settings\/)/.test(path)) {
    return denied("Zoho Books denied quote reference access.", "settings permissions in Zoho Books");
  }
  const kind = DocumentKind.allCases.find(
    each => DocumentKind.service(each) === service && DocumentKind.endpoint(each) === first,
  );
  return kind ? DocumentKind.accessError(kind) : denied(`Zoho access was denied for ${first}.`, "permissions in Zoho");
}

function deniedBooksWrite(path: string): TessanError | null {
  if (path === "estimates") return denied("Zoho denied draft quote creation.", "estimate permissions in Zoho Books");
  if (path.endsWith("/email")) {
    const [document, permission] = EMAILED_DOCUMENTS.get(path.split("/")[0] ?? "") ?? ["quote", "estimates"];
    return denied(`Zoho Books denied emailing the ${document}.`, `permission to send ${permission} in Zoho Books`);
  }
  if (!path.startsWith("crm/account/")) return null;
  return TessanError.accessDenied(
    `Zoho Books denied CRM customer import. ${RECONNECT_BOOKS}, then check the Books–CRM integration and customer permissions.`,
  );
}

function denied(what: string, permissions: string): TessanError {
  return TessanError.accessDenied(`${what} ${RECONNECT_BOOKS} and check your ${permissions}.`);
}
