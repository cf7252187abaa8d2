import type { ClaimTarget } from "../claim/claimTarget";

/** Data sent to the service to record or review a Square sale. A retry sends the same data. */
export interface SquareRequest {
  /** UUID in lower case. The service carries out only one request per key, so a retry is safe. */
  readonly operationKey: string;
  /**
   * State of the Square transaction when the user last saw it. The service refuses the request if the state has
   * changed. Null if unknown.
   */
  readonly expected: Expectation | null;
  readonly reason: string;
  /**
   * Number of the Zoho Books record that already contains the transaction, as typed by the user: "CN-00042". Empty if
   * none was typed.
   */
  readonly booksRecord: string;
  /** True if `booksRecord` may be empty, because the service has already found matching payments in Books. */
  readonly allowMatched: boolean;
  readonly customerID: string | null;
  readonly target: ClaimTarget | null;
  /** True if the user has confirmed that the checkout has no sales order. */
  readonly noSalesOrder?: true;
}

/** State of a Square transaction when the user last saw it. The service refuses a request if the state has changed since. */
export interface Expectation {
  readonly version?: string;
  readonly state?: string;
  readonly resolved?: boolean;
}
