import { checkCancellation, sleep } from "../http/http";
import type { QueryItem } from "../http/query";
import { PlandrelError } from "../plandrel/plandrelError";
import { describe, isCancellation, TessanError } from "../values/errors";
import { type JSONObject, JSONValue } from "../values/json";
import { prefixCharacters } from "../values/text";
import { accessDenied } from "./accessDenied";
import { CRMRequestError } from "./crmRequestError";
import { isID } from "./identifiers";
import {
  type Dispatch,
  isUncertainRelay,
  type RelayedRequest,
  type RelayedResponse,
  type ServiceAnswer,
  type ZohoGateway,
  type ZohoService,
} from "./plandrelZoho";
import { type Admission, RequestGate, type Urgency } from "./requestGate";
import { ZohoRequestsLimited } from "./zohoLimits";

/** Minimum pause in ms after Zoho has reported a limit. */
const SHORTEST_PAUSE = 60_000;
const LIMIT_CODES = [44, 45, 1070];
const DAILY_LIMIT_CODE = 45;
const DENIED_CODE = 57;
const MISSING_CODE = 1002;
const STOPPED = "The request was stopped before it was sent.";

export class ZohoFailure extends TessanError {
  override name = "ZohoFailure";

  constructor(
    text: string,
    /** True if the record doesn't exist in Zoho, or not yet. */
    readonly isMissing: boolean,
    /** True if Zoho has a temporary problem, which may be over in a moment. */
    readonly isTemporary: boolean,
  ) {
    super("message", text);
  }

  /** Copy of the error that isn't marked as temporary. Thrown after the last retry. */
  get lasting(): ZohoFailure {
    return new ZohoFailure(this.message, this.isMissing, false);
  }
}

export interface ZohoPacing {
  /**
   * Pause in ms between two requests to Zoho. Requests that the user waits for are sent right after a background
   * request, without this pause.
   */
  readonly requestInterval?: number;
  readonly slotWait?: (milliseconds: number) => Promise<void>;
  readonly slotClock?: () => number;
  /**
   * Resolves when the app's pending changes to a record, or to all records of a customer, are saved. Null if there are
   * none.
   */
  readonly savesOf?: (id: string) => Promise<unknown> | null;
  /**
   * Called with the response to each successful read from Books or Inventory, except PDFs. The caller receives the
   * response afterwards.
   */
  readonly onRead?: (read: ZohoRead) => void;
}

/** Successful read request, with Zoho's response. */
export interface ZohoRead extends Pick<RelayedRequest, "service" | "path" | "query" | "organizationID"> {
  readonly body: JSONObject;
  /** Ms since the request was sent. The record may have changed in Zoho since. */
  readonly age: number;
}

export interface ZohoRequestOptions extends Admission {
  /** Default: "inventory". */
  readonly service?: ZohoService;
  readonly query?: readonly QueryItem[];
  readonly organizationID?: string;
  /** Present only for a write, which is sent as a POST. */
  readonly body?: JSONObject;
  /** True if the request reads the stock for a quote. If Zoho then reports a limit, only background requests are stopped. */
  readonly quoteStock?: boolean | undefined;
  /** True to send the request even while changes to the record are being saved. The response may then lack these changes. */
  readonly ignoresPendingSaves?: boolean;
  /** If true, returns an empty object instead of throwing when the record doesn't exist in Zoho. */
  readonly allowMissingRecord?: boolean;
}

interface ServicePost {
  readonly signal: AbortSignal;
  /** Record that the request concerns. Pending changes to it are saved first. */
  readonly recordID?: string;
  /** True if sending the request twice would do harm. */
  readonly isWrite?: boolean;
}

/** Sends all requests to Zoho for one sign-in. */
export class ZohoClient {
  readonly gate: RequestGate;
  private readonly clock: () => number;
  private readonly onRead: (read: ZohoRead) => void;
  private readonly savesOf: (id: string) => Promise<unknown> | null;

  constructor(
    private readonly gateway: ZohoGateway,
    {
      requestInterval = 750,
      slotWait = sleep,
      slotClock = () => performance.now(),
      onRead = () => {},
      savesOf = () => null,
    }: ZohoPacing = {},
  ) {
    this.gate = new RequestGate(requestInterval, slotWait, slotClock);
    this.clock = slotClock;
    this.onRead = onRead;
    this.savesOf = savesOf;
  }

  /**
   * Returns Zoho's response. A failed write throws a `CRMRequestError`. A write that was cancelled after sending may
   * have succeeded.
   */
  async request(path: string, options: ZohoRequestOptions = {}): Promise<JSONObject> {
    return (await this.answer(path, options)).body;
  }

  /** Null if Zoho sends JSON instead of a PDF. */
  async readPdf(path: string, options: Omit<ZohoRequestOptions, "body">): Promise<Uint8Array | null> {
    return (await this.answer(path, options, true)).pdf ?? null;
  }

  /**
   * Returns every response from Zoho CRM, even an error. The caller has to check it, because the CRM's error codes
   * differ from those in Books.
   */
  async askCRM(
    path: string,
    { query = [], body, signal }: Pick<ZohoRequestOptions, "query" | "body" | "signal">,
  ): Promise<RelayedResponse> {
    const request = { service: "crm", path, query, organizationID: null, body: body ?? null } as const;
    const urgency = urgencyOf({ body });
    const response = await this.relay(request, { signal, urgency });
    if (response.status === 429) this.gate.block(pauseOf(response), urgency);
    return response;
  }

  /**
   * Sends a POST request to the company's own service, such as to send a text message. A failed write throws a
   * `CRMRequestError`.
   */
  async post(
    path: string,
    body: JSONObject,
    { signal, recordID = "", isWrite = false }: ServicePost,
  ): Promise<ServiceAnswer> {
    const urgency = isWrite ? "write" : "asked";
    const saves = this.savesOf(recordID);
    if (saves) await saves;
    return this.pass({ signal, urgency }, isWrite, dispatch => this.gateway.post(path, body, dispatch, signal));
  }

  private async answer(path: string, options: ZohoRequestOptions, asPdf = false): Promise<RelayedResponse> {
    const { service = "inventory", query = [], organizationID = null, signal, quoteStock } = options;
    const urgency = urgencyOf(options);
    if (organizationID !== null && !isID(organizationID)) {
      const message = "Choose a valid Zoho Books organization in the Plandrel.";
      throw options.body ? CRMRequestError.rejected(message) : TessanError.message(message);
    }
    const request = { service, path, query, organizationID, body: options.body ?? null, asPdf };
    // Waits for pending saves, so that no outdated record is shown, printed or sent.
    const customerID = query.find(([name]) => name === "customer_id")?.[1];
    const id = path.split("/")[1] ?? (customerID && recordsOf(customerID));
    const saves = id && !options.ignoresPendingSaves ? this.savesOf(id) : null;
    if (saves) await saves;
    let askedAt = 0;
    const response = await this.relay(request, { ...options, urgency }, () => (askedAt = this.clock()));
    const { status, body, pdf } = response;
    const code = codeOf(body);
    const isLimited = status === 429 || LIMIT_CODES.includes(code ?? 0);
    const dailyOf = code === DAILY_LIMIT_CODE ? service : null;
    // A limit applies even if the request was cancelled meanwhile.
    if (isLimited) this.gate.block(pauseOf(response), quoteStock ? "figure" : urgency, dailyOf);
    else this.gate.answered(service);
    checkCancellation(signal);
    const failed = (error: TessanError) => (request.body ? failedWrite(error, response) : error);
    if (isLimited) throw failed(new ZohoRequestsLimited(dailyOf, pauseOf(response)));
    if (options.allowMissingRecord && isMissing(response)) return { ...response, body: {} };
    if (!isSuccess(status) || (code !== 0 && !pdf)) throw failed(failure(request, response));
    if (!request.body && !pdf) this.onRead({ ...request, body, age: this.clock() - askedAt });
    return response;
  }

  private relay(request: RelayedRequest, admission: Admission, onSent = () => {}): Promise<RelayedResponse> {
    const isWrite = request.body !== null;
    return this.pass({ ...admission, service: request.service }, isWrite, dispatch => {
      onSent();
      return this.gateway.zoho(request, dispatch, admission.signal);
    });
  }

  /**
   * Waits until the request may be sent, then sends it. If a write fails, the error tells whether it may have succeeded
   * anyway.
   */
  private async pass<Answer>(
    admission: Admission,
    isWrite: boolean,
    handOver: (dispatch: Dispatch) => Promise<Answer>,
  ): Promise<Answer> {
    const dispatch = { sent: false };
    try {
      return await this.gate.pass(admission, () => handOver(dispatch));
    } catch (error) {
      if (!isWrite) throw error;
      if (!dispatch.sent) throw CRMRequestError.unsent(isCancellation(error) ? STOPPED : describe(error));
      if (isCancellation(error)) throw error;
      const isRejected = error instanceof PlandrelError && !isUncertainRelay(error);
      throw isRejected ? CRMRequestError.rejected(error.message) : CRMRequestError.uncertain(describe(error));
    }
  }
}

/**
 * Key for all records of a customer. `savesOf` accepts it instead of a record ID, to wait until changes to any of them
 * are saved.
 */
export function recordsOf(customerID: string): string {
  return `records of ${customerID}`;
}

function urgencyOf({
  urgency,
  body,
}: {
  readonly urgency?: Urgency | undefined;
  readonly body?: JSONObject | undefined;
}): Urgency {
  return urgency ?? (body ? "write" : "asked");
}

/** Pause in ms that Zoho asks for, at least a minute. A date or an invalid number counts as a minute. */
export function pauseOf({ retryAfter }: RelayedResponse): number {
  const isNumber = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(retryAfter ?? "");
  const pause = isNumber ? Number(retryAfter) * 1_000 : SHORTEST_PAUSE;
  return Number.isFinite(pause) ? Math.max(SHORTEST_PAUSE, pause) : SHORTEST_PAUSE;
}

export function isSuccess(status: number): boolean {
  return status >= 200 && status < 300;
}

function codeOf(body: JSONObject): number | null {
  const code = JSONValue.number(body.code);
  return code && Math.trunc(Number(code.toString()));
}

function isMissing({ status, body }: RelayedResponse): boolean {
  return status === 404 || codeOf(body) === MISSING_CODE;
}

function failure(request: RelayedRequest, response: RelayedResponse): TessanError {
  const { status, body } = response;
  const code = codeOf(body);
  if (status === 401 || status === 403 || code === DENIED_CODE) return accessDenied(request);
  const message = typeof body.message === "string" ? prefixCharacters(body.message, 240) : "Unexpected response.";
  const text = `Zoho: ${message} (HTTP ${status}, code ${code ?? "unknown"}).`;
  return new ZohoFailure(text, isMissing(response), status >= 500);
}

/** Creates the error for a failed write. After a timeout or a server error, the write may have succeeded. */
function failedWrite({ message }: TessanError, { status, body }: RelayedResponse): CRMRequestError {
  const isRejected = isSuccess(status) ? Boolean(codeOf(body)) : status >= 400 && status < 500 && status !== 408;
  return isRejected ? CRMRequestError.rejected(message) : CRMRequestError.uncertain(message);
}
