import { type JSONObject, JSONValue, objectValue } from "../values/json";
import type { PlandrelConnection } from "./plandrelConnection";
import type { TokenUse } from "./plandrelSession";
import { said } from "./refusal";
import {
  CHECKOUTS_SIGNED_OUT,
  NO_ASSISTANT,
  NO_CHATGPT,
  NO_CHECKOUTS,
  NO_CUSTOMERS,
  NO_DESIGNS,
  NO_PAYMENTS,
  NO_RECORDS,
  NO_REFUNDS,
  NO_SALES_ORDERS,
  NO_SHOPIFY_ORDERS,
  NO_SKELDA_CAPTURE,
  NO_SQUARE_SCOPE,
  NO_ZOHO,
  REFUNDS_SIGNED_OUT,
  SALESPEOPLE_SIGNED_OUT,
  SHOPIFY_ORDERS_SIGNED_OUT,
  SIGNED_OUT,
  SQUARE_DRAINING_FALLBACK,
} from "./sentences";

/** Error for a request that the sign-in doesn't allow. */
export interface Denial {
  /** "refused": only the request fails. "signedOut": the user is signed out, too. */
  readonly kind: "signedOut" | "refused";
  readonly message: string;
  /** True if a message from the service takes precedence over `message`. */
  readonly isFallback?: true;
}

export interface NeededGrant {
  readonly grant: Exclude<keyof PlandrelConnection, "baseURL" | `${string}Token` | "accessExpires">;
  /** Error if the app already knows that the sign-in lacks the access right `grant`. The request is then not sent. */
  readonly ungranted: Denial;
}

/** Rules for one kind of request to the service: the access right that it needs, and the errors to show if it fails. */
export interface RequestScope extends NeededGrant {
  readonly grant: Exclude<NeededGrant["grant"], "skeldaCapture">;
  readonly token: TokenUse;
  /** True if a request that fails with status 401 is repeated with a renewed token. */
  readonly repeats: boolean;
  /** Error if the service rejects the token. */
  readonly unauthorized: Denial;
  /** Error if the service refuses the request because the sign-in lacks the access right `grant`. */
  readonly forbidden: Denial;
  /** Error message if the service doesn't have the route yet. */
  readonly unsupported: string;
  /** True if an older version of the service may know the route but not the method, and answer with status 405. */
  readonly gainedMethods?: true;
  /**
   * Error message for a response with a special meaning for this kind of request, such as status 409. Shown only if the
   * response contains no message. Null for all other responses.
   */
  readonly meaning?: (status: number, answer: JSONObject) => string | null;
  /** Error code to use if `meaning` returns a message. Default: the code in the service's response. */
  readonly code?: string;
}

const PAYMENTS: RequestScope = {
  grant: "payments",
  token: "fresh",
  repeats: true,
  ungranted: signedOut(NO_PAYMENTS),
  unauthorized: signedOut(SIGNED_OUT),
  forbidden: signedOut(NO_PAYMENTS),
  unsupported: notYet("do this"),
};

const RECORDS: RequestScope = {
  ...PAYMENTS,
  forbidden: refusedUnlessSaid(NO_RECORDS),
  unsupported: notYet("edit quotes or sales orders"),
  gainedMethods: true,
  meaning: status => (status === 409 ? changedInZoho("record") : null),
};

const NO_SCREEN_LINK =
  "This Plandrel doesn't offer ChatGPT control for Tessan yet. Ask your administrator to update it.";
const SCREEN_LINK: RequestScope = {
  ...withGrant("assistant", NO_CHATGPT),
  unsupported: NO_SCREEN_LINK,
  meaning: screenLinkRefusal,
};

export const REQUEST_SCOPES = {
  payments: PAYMENTS,
  shipping: { ...PAYMENTS, unsupported: notYet("work out shipping") },
  appearance: {
    ...PAYMENTS,
    unsupported: "The Plandrel doesn't keep appearance for Tessan yet. Your settings stay on this device.",
  },
  priceLists: { ...PAYMENTS, unsupported: notYet("read price lists") },
  customers: {
    ...PAYMENTS,
    forbidden: refusedUnlessSaid(NO_CUSTOMERS),
    unsupported: notYet("edit customers"),
    meaning: customerConflict,
  },
  records: RECORDS,
  /**
   * List of salespeople for a menu. It is loaded in the background, so the request must neither renew nor end the
   * sign-in.
   */
  salespeople: {
    ...RECORDS,
    token: "joined",
    repeats: false,
    unauthorized: refused(SALESPEOPLE_SIGNED_OUT),
  },
  square: {
    ...PAYMENTS,
    forbidden: refusedUnlessSaid(NO_SQUARE_SCOPE),
    unsupported: notYet("keep Square sales"),
    gainedMethods: true,
    meaning: squareRefusal,
  },
  address: { ...PAYMENTS, unauthorized: refused(SIGNED_OUT), forbidden: refused(NO_PAYMENTS) },
  checkouts: {
    ...PAYMENTS,
    ungranted: refused(NO_CHECKOUTS),
    unauthorized: refused(CHECKOUTS_SIGNED_OUT),
    forbidden: refusedUnlessSaid(NO_CHECKOUTS),
  },
  refunds: {
    ...PAYMENTS,
    repeats: false,
    ungranted: refused(NO_REFUNDS),
    unauthorized: refused(REFUNDS_SIGNED_OUT),
    forbidden: refusedUnlessSaid(NO_REFUNDS),
  },
  shopifyOrders: {
    ...PAYMENTS,
    token: "current",
    repeats: false,
    ungranted: refused(NO_SHOPIFY_ORDERS),
    unauthorized: refused(SHOPIFY_ORDERS_SIGNED_OUT),
    forbidden: refusedUnlessSaid(NO_SHOPIFY_ORDERS),
    unsupported: notYet("show Shopify orders"),
  },
  salesOrders: { ...withGrant("salesOrders", NO_SALES_ORDERS), unsupported: notYet("check sales orders") },
  assistant: { ...withGrant("assistant", NO_ASSISTANT), unsupported: notYet("offer Quorvel's AI") },
  /** Requests that load ChatGPT's commands for the panel and report their results. */
  screenLink: SCREEN_LINK,
  screenClaim: { ...SCREEN_LINK, meaning: claimRefusal },
  designs: { ...withGrant("designs", NO_DESIGNS), unsupported: notYet("list designs") },
  trim: { ...withGrant("designs", NO_DESIGNS), unsupported: notYet("work out trim") },
  zoho: { ...withGrant("zoho", NO_ZOHO), unsupported: notYet("reach Zoho"), meaning: zohoRefusal, code: "uncertain" },
} satisfies { readonly [name: string]: RequestScope };

/** Access right for sending the sign-in's token to the company's picture service. */
export const SKELDA_CAPTURE: NeededGrant = { grant: "skeldaCapture", ungranted: refused(NO_SKELDA_CAPTURE) };

function withGrant(grant: RequestScope["grant"], message: string): RequestScope {
  return { ...PAYMENTS, grant, ungranted: refused(message), forbidden: refused(message) };
}

function signedOut(message: string): Denial {
  return { kind: "signedOut", message };
}

function refused(message: string): Denial {
  return { kind: "refused", message };
}

function refusedUnlessSaid(message: string): Denial {
  return { kind: "refused", message, isFallback: true };
}

function notYet(what: string): string {
  return `The Plandrel doesn't ${what} for Tessan yet. Ask your administrator to update the Plandrel.`;
}

function changedInZoho(what: string): string {
  return `This ${what} changed in Zoho since you opened it. Reopen it to see the changes, then save yours again.`;
}

function customerConflict(status: number, { existing }: JSONObject): string | null {
  if (status !== 409) return null;
  const isNameTaken = Boolean(JSONValue.string(objectValue(existing)?.id));
  return isNameTaken
    ? "Another customer is already called that. Choose another display name."
    : changedInZoho("customer");
}

function squareRefusal(status: number, answer: JSONObject): string | null {
  const code = said(answer, "code");
  if (code === "expected_mismatch") return "This changed since Tessan last read it, so nothing was done.";
  if (code === "operation_key_reused" || objectValue(answer.operation)) {
    return "The Plandrel refused this, so nothing was done.";
  }
  return status === 503 && code === "operations_draining" ? SQUARE_DRAINING_FALLBACK : null;
}

function screenLinkRefusal(status: number): string | null {
  if (status === 403) {
    return "The Plandrel doesn't allow ChatGPT control with this sign-in. Sign in again in Settings → Plandrel.";
  }
  return status === 404 ? NO_SCREEN_LINK : null;
}

function claimRefusal(status: number): string | null {
  if (status !== 429) return screenLinkRefusal(status);
  return "ChatGPT control was turned on too often. Tessan tries again in a moment.";
}

function zohoRefusal(status: number, { uncertain }: JSONObject): string | null {
  const isUncertain = status === 502 && JSONValue.bool(uncertain);
  return isUncertain ? "Zoho did not confirm the result. Check Zoho before trying again." : null;
}
