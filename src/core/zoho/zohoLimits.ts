import { describe, TessanError } from "../values/errors";
import { Format } from "../values/format";
import { ZohoService } from "./plandrelZoho";

const MINUTE = 60_000;
/** Parts of an error message: the problem, and the advice that is shown if the limit ends within a minute. */
type Words = readonly [what: string, wait: string];
const PRESSED: Words = ["Zoho is limiting API requests.", "Wait a minute, then try again."];
const MET: Words = [
  "Zoho is limiting API requests. Saved results are still searchable.",
  "Wait a minute and refresh again.",
];
const PAUSED: Words = [
  "Zoho has limited requests.",
  "Wait a minute before refreshing. A daily limit requires waiting for Zoho's quota to reset.",
];

/**
 * Thrown when Zoho rejects a request because of its limits. `ofRefresh` is the message for a failed refresh of saved
 * data.
 */
export class ZohoRequestsLimited extends TessanError {
  override name = "ZohoRequestsLimited";
  readonly ofRefresh: string;

  constructor(
    /** Zoho service whose daily limit is used up. Null for a limit per minute. */
    readonly dailyOf: ZohoService | null,
    /** Ms until requests are allowed again. Ignored for a daily limit. */
    left: number,
    words = MET,
  ) {
    const rest = dailyOf && `${ZohoService.title(dailyOf)} cannot be used`;
    super("message", rest ? usedUp(rest) : limited(left, PRESSED));
    const stops = dailyOf === "inventory" ? "stock cannot be refreshed" : rest;
    this.ofRefresh = stops ? usedUp(`Saved results are still searchable; ${stops}`) : limited(left, words);
  }
}

/** Thrown for requests that aren't sent, because an earlier limit still applies. */
export class ZohoRequestsPaused extends ZohoRequestsLimited {
  override name = "ZohoRequestsPaused";

  constructor(dailyOf: ZohoService | null, left: number) {
    super(dailyOf, left, PAUSED);
  }
}

/**
 * Error message for a failed refresh. If Zoho has limited the requests, the message may add that saved results can
 * still be searched.
 */
export function refreshProblem(error: unknown): string {
  return error instanceof ZohoRequestsLimited ? error.ofRefresh : describe(error);
}

/** Error message for a used-up daily limit. Mentions no time, because Zoho doesn't say when the limit is reset. */
function usedUp(rest: string): string {
  return `Zoho's daily API allowance is exhausted. ${rest} until the allowance resets.`;
}

function limited(left: number, [what, wait]: Words): string {
  return `${what} ${left > MINUTE ? `Try again ${endOf(left)}.` : wait}`;
}

/** Time at which a pause of this length ends: "at 2:41 PM". */
function endOf(milliseconds: number): string {
  const now = Date.now();
  return `at ${Format.clockTime(Math.ceil((now + milliseconds) / MINUTE) * MINUTE, now)}`;
}
