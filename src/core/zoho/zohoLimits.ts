import { describe, TessanError } from "../values/errors";
import { Format } from "../values/format";
import { ZohoService } from "./plandrelZoho";

const MINUTE = 60_000;
/** What has happened, and what to do if it is over within a minute. */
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
 * Zoho takes no more requests for now. The one that was told so fails with this. Its message is for whoever has pressed
 * something, and `refreshProblem` for whoever has a list or a record refreshed.
 */
export class ZohoRequestsLimited extends TessanError {
  override name = "ZohoRequestsLimited";
  readonly ofRefresh: string;

  constructor(
    /** Whose allowance for the day is used up. Null for a limit by the minute. */
    readonly dailyOf: ZohoService | null,
    /** How many milliseconds a limit by the minute lasts. */
    left: number,
    words = MET,
  ) {
    const rest = dailyOf && `${ZohoService.title(dailyOf)} cannot be used`;
    super("message", rest ? usedUp(rest) : limited(left, PRESSED));
    const stops = dailyOf === "inventory" ? "stock cannot be refreshed" : rest;
    this.ofRefresh = stops ? usedUp(`Saved results are still searchable; ${stops}`) : limited(left, words);
  }
}

/** Those after it fail with this, and never leave. */
export class ZohoRequestsPaused extends ZohoRequestsLimited {
  override name = "ZohoRequestsPaused";

  constructor(dailyOf: ZohoService | null, left: number) {
    super(dailyOf, left, PAUSED);
  }
}

/** Why what is on this computer isn't refreshed. */
export function refreshProblem(error: unknown): string {
  return error instanceof ZohoRequestsLimited ? error.ofRefresh : describe(error);
}

/** Zoho doesn't say when it resets. */
function usedUp(rest: string): string {
  return `Zoho's daily API allowance is exhausted. ${rest} until the allowance resets.`;
}

function limited(left: number, [what, wait]: Words): string {
  return `${what} ${left > MINUTE ? `Try again ${endOf(left)}.` : wait}`;
}

/** "at 2:41 PM" */
function endOf(milliseconds: number): string {
  const now = Date.now();
  return `at ${Format.clockTime(Math.ceil((now + milliseconds) / MINUTE) * MINUTE, now)}`;
}
