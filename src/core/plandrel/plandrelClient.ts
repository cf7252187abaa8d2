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
  /** A string must already be JSON, and is sent unchanged. */
  readonly body?: JSONObject | string;
  /** Kind of request. Decides which access right the request needs, and its error messages. Default: "payments". */
  readonly scope?: keyof typeof REQUEST_SCOPES;
  /** Timeout in ms, from sending the request to the end of the response. */
  readonly timeout?: number;
  /** True for a POST that only reads data. */
  readonly onlyAsks?: boolean;
  /** Called right before sending. Returning false cancels the request. */
  readonly stillCurrent?: () => boolean;
  /** The client sets `sent` to true if the service may have received the request. */
  readonly dispatch?: { sent: boolean };
  /** The client stores a PDF response here. `send` then returns an empty object. */
  readonly pdf?: { response: TransportResponse | null };
  /** Receives the AI's text while it is generated. */
  readonly stream?: TextStream;
}

/** Error code of the service for a request about an organization in which the user doesn't work. */
const OTHER_ORGANIZATION = "organization";

export interface ClientOptions extends SessionOptions {
  /** Receives the AI's text while it is generated. Null if only complete responses are possible. */
  readonly streamTransport: StreamTransport | null;
  /** Called when an error shows that the user now works in another organization. */
  readonly moved: () => void;
}

/** Sends all requests that need a sign-in to the service. */
export class PlandrelClient {
  readonly session: PlandrelSession;

  constructor(
    connection: PlandrelConnection,
    private readonly options: ClientOptions,
  ) {
    this.session = new PlandrelSession(connection, options);
  }

  /** True if the AI's text can be shown while it is generated. */
  get canStream(): boolean {
    return this.options.streamTransport !== null;
  }

  /** Returns the service's response. Throws only a `PlandrelError` or a `CancellationError`. */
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

  /**
   * Returns the token that the company's picture service exchanges for a token of its own. Renews it first if it
   * expires soon.
   */
  skeldaSubjectToken(): Promise<string> {
    return this.accessToken(SKELDA_CAPTURE, "fresh");
  }

  private async accessToken(scope: NeededGrant, use: TokenUse, refused?: string): Promise<string> {
    this.checkGrant(scope);
    if (use !== "current") this.session.savePending();
    const token = await this.session.accessToken(use, refused);
    this.checkGrant(scope); // A renewal can remove access rights.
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

  /** Turns an error response into an exception. May also end the sign-in or remove one of its access rights. */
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
