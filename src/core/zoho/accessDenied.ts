import { DocumentKind } from "../documents/documentKind";
import { TessanError } from "../values/errors";
import type { RelayedRequest } from "./plandrelZoho";
import { RECONNECT_BOOKS } from "./reconnect";

/** Whether Zoho denied what was asked for, such as the customers or one kind of document. */
export function isAccessDenied(error: unknown): boolean {
  return error instanceof TessanError && error.kind === "accessDenied";
}

/** Says which permission to look at when Zoho denies a read. */
export function accessDenied({ service, path }: RelayedRequest): TessanError {
  const [first] = path.split("/");
  const denied = (what: string, permissions: string) =>
    TessanError.accessDenied(`${what} ${RECONNECT_BOOKS} and check your ${permissions}.`);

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
