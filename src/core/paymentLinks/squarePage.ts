import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { JSONValue } from "../values/json";

const SQUARE = /^https:\/\/([a-z\d-]+\.)*squareup(sandbox)?\.com(:\d+)?([/?#]\S*)?$/i;

/**
 * Address of a payment page. Null unless the page is Square's own, so that customers never pay anywhere else. In tests,
 * the stand-in's pages are allowed too: no other service is reached by http.
 */
export function squarePage(value: unknown, service: string): string | null {
  const address = JSONValue.string(value) ?? "";
  const isStandIn = service.startsWith("http://") && address.startsWith(`${PlandrelAPI.origin(service)}/`);
  return SQUARE.test(address) || isStandIn ? address : null;
}
