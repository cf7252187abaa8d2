import { TessanError } from "../values/errors";
import { Format } from "../values/format";
import { ZohoService } from "./plandrelZoho";

/** Zoho takes no more requests for now. The one that was told so fails with this. */
export class ZohoRequestsLimited extends TessanError {
  override name = "ZohoRequestsLimited";

  constructor(
    /** Whose allowance for the day is used up. Null for a limit by the minute. */
    readonly dailyOf: ZohoService | null,
    /** How many milliseconds a limit by the minute lasts. */
    left: number,
    sentence = "Zoho is limiting API requests. Saved results are still searchable.",
  ) {
    super("message", dailyOf ? usedUp(dailyOf) : `${sentence} Try again ${endOf(left)}.`);
  }
}

/** Those after it fail with this, and never leave. */
export class ZohoRequestsPaused extends ZohoRequestsLimited {
  override name = "ZohoRequestsPaused";

  constructor(dailyOf: ZohoService | null, left: number) {
    super(dailyOf, left, "Zoho has limited requests.");
  }
}

/** Zoho doesn't say when it resets. */
function usedUp(service: ZohoService): string {
  const title = ZohoService.title(service);
  return `Zoho's daily API allowance is exhausted. Saved results are still searchable; nothing else can be read or changed in ${title} until the allowance resets.`;
}

/** "at 2:41 PM" */
function endOf(milliseconds: number): string {
  const now = Date.now();
  return `at ${Format.clockTime(Math.ceil((now + milliseconds) / 60_000) * 60_000, now)}`;
}
