/*
 * Gives tests a ready sign-in, a token answer and a transport that they drive by hand. The
 * transport records each request and leaves it open until the test answers or fails it, or its
 * signal aborts. Requests and outcomes may come in either order: an outcome with no open request
 * waits for the next one.
 */
import { NetworkError, type Transport, type TransportRequest, type TransportResponse } from "../../core/http/transport";
import { MAKER } from "../../core/maker";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { CancellationError } from "../../core/values/errors";
import { stringifyJSON } from "../../core/values/json";

/** Sign-in that never expires and allows everything. */
export function connectionWith(changes: Partial<PlandrelConnection> = {}): PlandrelConnection {
  return {
    baseURL: MAKER.service,
    refreshToken: "refresh-1",
    accessToken: "access-1",
    accessExpires: Date.UTC(2100, 0),
    payments: true,
    assistant: true,
    designs: true,
    salesOrders: true,
    zoho: true,
    skeldaCapture: true,
    ...changes,
  };
}

export function tokenAnswer(changes: object = {}): object {
  return {
    access_token: "access-2",
    refresh_token: "refresh-2",
    token_type: "Bearer",
    expires_in: 3600,
    scope: "payments assistant designs.read sales.orders zoho skelda.capture offline_access",
    ...changes,
  };
}

interface Exchange {
  readonly resolve: (response: TransportResponse) => void;
  readonly reject: (error: Error) => void;
}

/**
 * Transport whose responses come from the test. Each response goes to the oldest pending request, or to the next
 * request.
 */
export function drivenTransport() {
  // Keeps answered and aborted requests too, in the order in which they were sent.
  const requests: TransportRequest[] = [];
  // A set iterates in insertion order, so its first entry is the oldest, and an abort can remove
  // one from the middle.
  const open = new Set<Exchange>();
  // Outcomes given too early. One is added only while no request is open, so the next request is
  // also the oldest and gets it.
  const ahead: ((exchange: Exchange) => void)[] = [];

  const transport: Transport = (request, signal) =>
    new Promise((resolve, reject) => {
      const exchange = { resolve, reject };
      requests.push(request);
      open.add(exchange);
      signal?.addEventListener("abort", () => {
        // Without this, the next answer would go to the aborted request and be lost.
        open.delete(exchange);
        reject(new CancellationError());
      });
      const settle = ahead.shift();
      if (settle) settleOldest(settle);
    });

  function settleOldest(settle: (exchange: Exchange) => void): void {
    const [oldest] = open;
    if (!oldest) return void ahead.push(settle);
    open.delete(oldest);
    settle(oldest);
  }

  return {
    transport,
    requests,
    answer(status: number, body: string | object = {}, headers: { readonly [name: string]: string } = {}): void {
      const named = new Headers(headers);
      // A string goes out unchanged, so a test can also send a body that isn't JSON.
      const text = typeof body === "string" ? body : stringifyJSON(body);
      settleOldest(({ resolve }) => resolve({ status, text, header: name => named.get(name) }));
    },
    fail(error: Error = new NetworkError("The network connection was lost.")): void {
      settleOldest(({ reject }) => reject(error));
    },
  };
}
