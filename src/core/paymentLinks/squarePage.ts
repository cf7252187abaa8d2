import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { JSONValue } from "../values/json";

const SQUARE = /^https:\/\/([a-z\d-]+\.)*squareup(sandbox)?\.com(:\d+)?([/?#]\S*)?$/i;

/**
 * Address of a payment page. Null unless the page is on Square's website, so that customers never pay anywhere else.
 * Tests replace the service by a local one, reached by http. Its own pages are allowed too.
 */
export function squarePage(value: unknown, service: string): string | null {
  const address = JSONValue.string(value) ?? "";
  const isStandIn = service.startsWith("http://") && address.startsWith(`${PlandrelAPI.origin(service)}/`);
  return SQUARE.test(address) || isStandIn ? address : null;
}
