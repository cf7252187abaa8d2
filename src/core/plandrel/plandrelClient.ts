import { checkCancellation } from "../http/http";
import { type QueryItem, queryString } from "../http/query";
import {
  AnswerTooLarge,
  NetworkError,
  type StreamTransport,
  type TransportRequest,
  type TransportResponse,
} from "../http/transport";
import { type JSONObject, stringifyJSON } from "../values/json";
import { jsonObject } from "./jsonObject";
import { PlandrelAPI } from "./plandrelAPI";
import type { PlandrelConnection } from "./plandrelConnection";
import { PlandrelError } from "./plandrelError";
import { PlandrelSession, type SessionOptions, type TokenUse } from "./plandrelSession";
import { denied, isFromService, refusal, said } from "./refusal";
import { type NeededGrant, REQUEST_SCOPES, type RequestScope, SKELDA_CAPTURE } from "./requestScopes";
import { REPLACED, UNCONFIRMED, UNREACHABLE, UNREADABLE } from "./sentences";
import { streamingTransport, type TextStream } from "./streamedAnswer";

export interface ServiceRequest {
  readonly method: TransportRequest["method"];
  /** Begins with "/". */
  readonly path: string;
  readonly query?: readonly QueryItem[];
  /** A text is JSON already, and goes out as it is. */
  readonly body?: JSONObject | string;
  /** "payments" unless given. */
  readonly scope?: keyof typeof REQUEST_SCOPES;
  /** In milliseconds, for the whole exchange. */
  readonly timeout?: number;
  /** For a POST that changes nothing. */
  readonly onlyAsks?: boolean;
  /** Asked right before sending. False stops the request. */
  readonly stillCurrent?: () => boolean;
  /** For a write: whether the service may have got it. */
  readonly dispatch?: { sent: boolean };
  /** Gets an answer that is a PDF. `send` then gives an empty object. */
  readonly pdf?: { response: TransportResponse | null };
  /** Gets the AI's text while it is written. */
  readonly stream?: TextStream;
}

/** The service's word for a request about records of an organization that isn't the person's. */
const OTHER_ORGANIZATION = "organization";

export interface ClientOptions extends SessionOptions {
  /** Null: the AI's answers come whole. */
  readonly streamTransport: StreamTransport | null;
  /** The person works in another organization by now. */
  readonly moved: () => void;
}

/** The only way to the service with a sign-in. */
export class PlandrelClient {
  readonly session: PlandrelSession;

  constructor(
    connection: PlandrelConnection,
    private readonly options: ClientOptions,
  ) {
    this.session = new PlandrelSession(connection, options);
  }

  /** Without that the AI's answers come whole, however they were asked for. */
  get canStream(): boolean {
    return this.options.streamTransport !== null;
  }

  /** Gives the answer. Fails with a `PlandrelError` or a `CancellationError` only. */
  async send(request: ServiceRequest, signal?: AbortSignal): Promise<JSONObject> {
    const scope: RequestScope = REQUEST_SCOPES[request.scope ?? "payments"];
    const token = await this.accessToken(scope, scope.token);
    let response = await this.exchange(request, token, signal);
    if (response.status === 401 && scope.repeats) {
      if (request.dispatch) request.dispatch.sent = false;
      response = await this.exchange(request, await this.accessToken(scope, "renewed", token), signal);
    }
    const isSuccess = response.status >= 200 && response.status < 300;
    if (isSuccess && request.pdf && /^application\/pdf/i.test(response.header("Content-Type") ?? "")) {
      request.pdf.response = response;
      return {};
    }
    const answer = jsonObject(response.text);
    if (!isSuccess) throw this.refusal(scope, response, answer);
    if (!answer) throw new PlandrelError("unavailable", UNREADABLE);
    return answer;
  }

  /** The company's picture service trades it for a token of its own. Nothing is sent unless it has to be renewed. */
  skeldaSubjectToken(): Promise<string> {
    return this.accessToken(SKELDA_CAPTURE, "fresh");
  }

  private async accessToken(scope: NeededGrant, use: TokenUse, refused?: string): Promise<string> {
    this.checkGrant(scope);
    if (use !== "current") this.session.savePending();
    const token = await this.session.accessToken(use, refused);
    this.checkGrant(scope); // a renewal can bring fewer grants
    return token;
  }

  private checkGrant({ grant, ungranted }: NeededGrant): void {
    if (this.session.current[grant]) return;
    if (ungranted.kind === "signedOut") this.options.ended(ungranted.message);
    throw denied(ungranted, 403, null);
  }

  private async exchange(request: ServiceRequest, token: string, signal?: AbortSignal): Promise<TransportResponse> {
    const { transport, streamTransport } = this.options;
    const { dispatch, stillCurrent, stream } = request;
    const send = stream && streamTransport ? streamingTransport(streamTransport, stream) : transport;
    const exchange = transportRequest(this.session.current.baseURL, token, request);
    checkCancellation(signal);
    if (stillCurrent?.() === false) throw new PlandrelError("refused", REPLACED, { code: "replaced" });
    if (dispatch) dispatch.sent = true;
    try {
      return await send(exchange, signal);
    } catch (error) {
      if (!(error instanceof NetworkError)) throw error;
      if (dispatch && error.isUnsent) dispatch.sent = false;
      throw new PlandrelError("unavailable", error instanceof AnswerTooLarge ? UNREADABLE : UNREACHABLE);
    }
  }

  /** What an answer without success means, and costs the sign-in. */
  private refusal(scope: RequestScope, response: TransportResponse, answer: JSONObject | null): PlandrelError {
    const { status } = response;
    if (said(answer, "code") === OTHER_ORGANIZATION) this.options.moved();
    const isForbidden = status === 403 && response.header("WWW-Authenticate")?.includes("insufficient_scope");
    if (status !== 401 && !isForbidden) return refusal(scope, status, answer);
    const denial = isForbidden ? scope.forbidden : scope.unauthorized;
    if (denial.kind === "signedOut" && !isForbidden && !isFromService(response, answer)) {
      return denied({ kind: "refused", message: UNCONFIRMED }, status, answer);
    }
    if (denial.kind === "signedOut") this.session.end(denial.message);
    else if (isForbidden && scope.grant !== "payments") this.session.dropGrant(scope.grant);
    return denied(denial, status, answer);
  }
}

function transportRequest(base: string, token: string, request: ServiceRequest): TransportRequest {
  const { method, path, query, body, timeout, onlyAsks, pdf } = request;
  const headers = { Authorization: `Bearer ${token}`, Accept: "application/json" };
  return {
    url: PlandrelAPI.endpoint(base, path) + (query?.length ? `?${queryString(query)}` : ""),
    method,
    headers: body === undefined ? headers : { ...headers, "Content-Type": "application/json" },
    ...(body !== undefined && { body: typeof body === "string" ? body : stringifyJSON(body) }),
    ...(timeout !== undefined && { timeout }),
    ...(onlyAsks !== undefined && { onlyAsks }),
    binary: pdf !== undefined,
  };
}
