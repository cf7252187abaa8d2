import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { JSONValue } from "../values/json";

const SQUARE = /^https:\/\/([a-z\d-]+\.)*squareup(sandbox)?\.com(:\d+)?([/?#]\S*)?$/i;

/**
 * Returns the address of a payment page if the page is on Square's website, or else null. Customers then never pay
 * anywhere else. If `service` is a local test server, reached by http, its own pages are allowed too.
 */
export function squarePage(value: unknown, service: string): string | null {
  const address = JSONValue.string(value) ?? "";
  const isStandIn = service.startsWith("http://") && address.startsWith(`${PlandrelAPI.origin(service)}/`);
  return SQUARE.test(address) || isStandIn ? address : null;
}
