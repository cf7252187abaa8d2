import type { Urgency } from "./requestGate";
import type { ZohoClient } from "./zohoClient";

/** Organization whose records are read from Zoho, and settings for the requests. */
export interface ZohoSource {
  readonly client: ZohoClient;
  readonly organizationID: string;
  readonly signal: AbortSignal;
  /** Returns the current time, which is stored with each record that is read. */
  readonly now: () => number;
  /** Pause between two pages of a list, in ms. */
  readonly rest?: number;
  /**
   * Priority of the requests. By default, it is low ("list") for the pages of a list, and high ("asked") for a single
   * record.
   */
  readonly urgency?: Urgency;
}
