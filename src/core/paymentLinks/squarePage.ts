import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { JSONValue } from "../values/json";

const SQUARE = /^https:\/\/([a-z\d-]+\.)*squareup(sandbox)?\.com(:\d+)?([/?#]\S*)?$/i;

/**
 * The address of a page that takes a customer's money, or null for any but Square's own. A stand-in for the service
 * stands in for Square too: only that is reached by http, on this computer.
 */
export function squarePage(value: unknown, service: string): string | null {
  const address = JSONValue.string(value) ?? "";
  const isStandIn = service.startsWith("http://") && address.startsWith(`${PlandrelAPI.origin(service)}/`);
  return SQUARE.test(address) || isStandIn ? address : null;
}
