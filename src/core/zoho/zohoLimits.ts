import { TessanError } from "../values/errors";
import { Format } from "../values/format";
import { ZohoService } from "./plandrelZoho";

const MINUTE = 60_000;
/** What has happened, and what to do if it is over within a minute. */
type Words = readonly [what: string, wait: string];
const MET: Words = [
  "Zoho is limiting API requests. Saved results are still searchable.",
  "Wait a minute and refresh again.",
];
const PAUSED: Words = [
  "Zoho has limited requests.",
  "Wait a minute before refreshing. A daily limit requires waiting for Zoho's quota to reset.",
];

/** Zoho takes no more requests for now. The one that was told so fails with this. */
export class ZohoRequestsLimited extends TessanError {
  override name = "ZohoRequestsLimited";

  constructor(
    /** Whose allowance for the day is used up. Null for a limit by the minute. */
    readonly dailyOf: ZohoService | null,
    /** How many milliseconds a limit by the minute lasts. */
    left: number,
    [what, wait] = MET,
  ) {
    super("message", dailyOf ? usedUp(dailyOf) : `${what} ${left > MINUTE ? `Try again ${endOf(left)}.` : wait}`);
  }
}

/** Those after it fail with this, and never leave. */
export class ZohoRequestsPaused extends ZohoRequestsLimited {
  override name = "ZohoRequestsPaused";

  constructor(dailyOf: ZohoService | null, left: number) {
    super(dailyOf, left, PAUSED);
  }
}

/** Zoho doesn't say when it resets. */
function usedUp(service: ZohoService): string {
  const stops = service === "inventory" ? "stock cannot be refreshed" : `${ZohoService.title(service)} cannot be used`;
  return `Zoho's daily API allowance is exhausted. Saved results are still searchable; ${stops} until the allowance resets.`;
}

/** "at 2:41 PM" */
function endOf(milliseconds: number): string {
  const now = Date.now();
  return `at ${Format.clockTime(Math.ceil((now + milliseconds) / MINUTE) * MINUTE, now)}`;
}
