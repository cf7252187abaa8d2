import { MAKER } from "../../core/maker";
import { PlandrelAPI } from "../../core/plandrel/plandrelAPI";
import type { ZohoPacing } from "../../core/zoho/zohoClient";
import type { Desktop } from "../desktop/desktop";

/** Address of a local copy of the company's service, used during development. Null if there is none. */
export function localService({ args, isPackaged }: Pick<Desktop, "args" | "isPackaged">): string | null {
  const place = args.indexOf("--service");
  if (isPackaged || place < 0) return null;
  const address = args[place + 1] ?? "";
  PlandrelAPI.validateBaseURL(address, true);
  return PlandrelAPI.origin(address);
}

/**
 * Limits how fast requests are sent to Zoho. A local copy of the service has no such limits, so its requests follow
 * each other faster.
 */
export function pacingFor(service: string): ZohoPacing {
  return service === MAKER.service ? {} : { requestInterval: 100 };
}

/** Address of the web shop. A local copy of the service also simulates the shop. */
export function shopFor(service: string): string {
  return service === MAKER.service ? MAKER.shop : service;
}
