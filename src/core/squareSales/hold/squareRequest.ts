import type { ClaimTarget } from "../claim/claimTarget";

/** What is asked of the service by a claim or a review action. It is sent again as it is, never made anew. */
export interface SquareRequest {
  /** In lower case. The service does the same key's request once at most. */
  readonly operationKey: string;
  /** What the sale or the item has to be still, or the service does nothing. */
  readonly expected: Expectation | null;
  readonly reason: string;
  /** The record of Books that the person has named. */
  readonly booksRecord: string;
  /** The payments that the service matched can stand for that record. */
  readonly allowMatched: boolean;
  readonly customerID: string | null;
  readonly target: ClaimTarget | null;
  /** The person has looked for a closed checkout's sales order, and found none. */
  readonly noSalesOrder?: true;
}

/** Only what was known of the record then. */
export interface Expectation {
  readonly version?: string;
  readonly state?: string;
  readonly resolved?: boolean;
}
