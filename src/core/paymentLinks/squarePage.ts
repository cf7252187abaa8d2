import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { JSONValue } from "../values/json";

const SQUARE = /^https:\/\/([a-z\d-]+\.)*squareup(sandbox)?\.com(:\d+)?([/?#]\S*)?$/i;

/** Returns the address of a payment page only if it is on Square's website. Pages of a local test server are allowed too. */
export function squarePage(value: unknown, service: string): string | null {
  const address = JSONValue.string(value) ?? "";
  const isStandIn = service.startsWith("http://") && address.startsWith(`${PlandrelAPI.origin(service)}/`);
  return SQUARE.test(address) || isStandIn ? address : null;
}
