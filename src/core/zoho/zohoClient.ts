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

/** In milliseconds. */
const SHORTEST_PAUSE = 60_000;
const LIMIT_CODES = [44, 45, 1070];
const DAILY_LIMIT_CODE = 45;
const DENIED_CODE = 57;
const MISSING_CODE = 1002;
const STOPPED = "The request was stopped before it was sent.";

/** Zoho hasn't done what it was asked for. */
export class ZohoFailure extends TessanError {
  override name = "ZohoFailure";

  constructor(
    text: string,
    /** It doesn't have the record, or not yet. */
    readonly isMissing: boolean,
    /** The trouble is on its own side, and may be over in a moment. */
    readonly isPassing: boolean,
  ) {
    super("message", text);
  }

  /** The same, where waiting hasn't helped. */
  get lasting(): ZohoFailure {
    return new ZohoFailure(this.message, this.isMissing, false);
  }
}

export interface ZohoPacing {
  /** The least time between two requests, in milliseconds. */
  readonly requestInterval?: number;
  readonly slotWait?: (milliseconds: number) => Promise<void>;
  readonly slotClock?: () => number;
  /** Done when the app's own saves of a record, or of a customer's records, have been answered. Null while none is under way. */
  readonly savesOf?: (id: string) => Promise<unknown> | null;
  /** Called with all that is read of the organization's records, before whoever has asked gets it. */
  readonly onRead?: (read: ZohoRead) => void;
}

/** An answer that changed nothing. */
export interface ZohoRead extends Pick<RelayedRequest, "service" | "path" | "query" | "organizationID"> {
  readonly body: JSONObject;
  /** How many milliseconds ago it was asked for: Zoho's record may have changed since. */
  readonly age: number;
}

export interface ZohoRequestOptions extends Admission {
  /** "inventory" unless given. */
  readonly service?: ZohoService;
  readonly query?: readonly QueryItem[];
  readonly organizationID?: string;
  /** Makes it a write, which is a POST. */
  readonly body?: JSONObject;
  /** It reads a quote's stock. A limit that it meets stops only what nobody waits for. */
  readonly quoteStock?: boolean | undefined;
  /** Whoever asks gets what the app saves of it later, too. */
  readonly hearsOfSaves?: boolean;
  /** A record that Zoho doesn't have gives an empty object. */
  readonly allowMissingRecord?: boolean;
}

interface ServicePost {
  readonly signal: AbortSignal;
  /** The record that it is about. */
  readonly recordID?: string;
  /** Doing it twice would be noticed. */
  readonly isWrite?: boolean;
}

/** The only road to Zoho, for one sign-in. What is read or written through it is a function in its feature's file. */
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
   * Gives Zoho's answer, or fails with a sentence. Nothing is tried twice. A write fails with a `CRMRequestError`, which
   * says whether it may have landed; one that is cancelled on its way may have too.
   */
  async request(path: string, options: ZohoRequestOptions = {}): Promise<JSONObject> {
    return (await this.answer(path, options)).body;
  }

  /** Reads a record as a PDF. Null when Zoho sends its JSON all the same. */
  async readPdf(path: string, options: Omit<ZohoRequestOptions, "body">): Promise<Uint8Array | null> {
    return (await this.answer(path, options, true)).pdf ?? null;
  }

  /** Gives whatever the CRM answers: it hasn't the codes that Books has. Without an answer it fails as `request` does. */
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

  /** Asks the service for more than to pass a request on, at the same pace. A write fails as one of `request` does. */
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
    // Whoever shows, prints or sends a record gets it as it is after the save.
    const customerID = query.find(([name]) => name === "customer_id")?.[1];
    const id = path.split("/")[1] ?? (customerID && recordsOf(customerID));
    const saves = id && !options.hearsOfSaves ? this.savesOf(id) : null;
    if (saves) await saves;
    let askedAt = 0;
    const response = await this.relay(request, { ...options, urgency }, () => (askedAt = this.clock()));
    const { status, body, pdf } = response;
    const code = codeOf(body);
    const isLimited = status === 429 || LIMIT_CODES.includes(code ?? 0);
    const dailyOf = code === DAILY_LIMIT_CODE ? service : null;
    // Also when nobody waits for the answer any more.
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

  /** Only a write that has left can be in doubt, whatever has stopped it. */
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

/** Stands for the ID of any record of theirs. */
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

/** For how many milliseconds Zoho asks to be left alone. A date, or what is no finite number, counts as a minute. */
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

/** Only Zoho's own "no" is certain. After a time-out or trouble on its side the write may have been carried out. */
function failedWrite({ message }: TessanError, { status, body }: RelayedResponse): CRMRequestError {
  const isRejected = isSuccess(status) ? Boolean(codeOf(body)) : status >= 400 && status < 500 && status !== 408;
  return isRejected ? CRMRequestError.rejected(message) : CRMRequestError.uncertain(message);
}
