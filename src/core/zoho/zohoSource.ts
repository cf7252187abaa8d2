import type { Urgency } from "./requestGate";
import type { ZohoClient } from "./zohoClient";

/** Whose records are read, and for how long anybody waits for them. */
export interface ZohoSource {
  readonly client: ZohoClient;
  readonly organizationID: string;
  readonly signal: AbortSignal;
  /** The time that a record gets as the time of its read. */
  readonly now: () => number;
  /** Between two pages of a list, in milliseconds. */
  readonly rest?: number;
  /** "list" for a list's pages unless given, and "asked" for a record. */
  readonly urgency?: Urgency;
}
