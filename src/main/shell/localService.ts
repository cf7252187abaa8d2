import { MAKER } from "../../core/maker";
import { PlandrelAPI } from "../../core/plandrel/plandrelAPI";
import type { ZohoPacing } from "../../core/zoho/zohoClient";
import type { Desktop } from "../desktop/desktop";

/** The stand-in for the company's service that an app run from its source was started with: "--service <address>". */
export function localService({ args, isPackaged }: Pick<Desktop, "args" | "isPackaged">): string | null {
  const place = args.indexOf("--service");
  if (isPackaged || place < 0) return null;
  const address = args[place + 1] ?? "";
  PlandrelAPI.validateBaseURL(address, true);
  return PlandrelAPI.origin(address);
}

/** A stand-in has none of Zoho's limits, and whoever tries the app with it needn't wait for them. */
export function paceBeside(service: string): ZohoPacing {
  return service === MAKER.service ? {} : { requestInterval: 100 };
}

/** A stand-in for the service stands in for the shop too. */
export function shopBeside(service: string): string {
  return service === MAKER.service ? MAKER.shop : service;
}
