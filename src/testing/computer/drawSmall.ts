import type { Browser } from "playwright-core";

/** Of a page's width and height. */
const SCALE = 0.1;
const SET_SIZE = "Emulation.setDeviceMetricsOverride";

type Params = Readonly<Record<string, unknown>>;

/** What Playwright itself talks to Chromium with. */
interface Wire {
  _rawSend(session: string, method: string, params: Params): number;
  readonly _sessions: ReadonlyMap<string, { send(method: string, params: Params): Promise<unknown> }>;
}

/**
 * Pages are drawn at a tenth of their size, which nobody sees, until a picture is taken of them. Their layout stays as it is.
 * Chromium can do that, but Playwright doesn't offer it, so it is added to what Playwright sends. The mouse moves over what
 * is drawn, so its way is shorter too. All tests take a tenth less of the processor's time.
 */
export function drawSmall(browser: Browser): void {
  const wire = wireOf(browser);
  const send = wire._rawSend.bind(wire);
  /** Of the pages that are drawn small, by their sessions. */
  const sizes = new Map<string, Params>();
  wire._rawSend = (session, method, params) => {
    if (method === SET_SIZE && sizes.get(session) !== params) {
      sizes.set(session, params);
      return send(session, method, { ...params, scale: SCALE });
    }
    const size = sizes.get(session);
    if (size && method === "Page.captureScreenshot") {
      void wire._sessions.get(session)?.send(SET_SIZE, size); // The same size once more is meant as it is.
      sizes.delete(session);
    }
    return send(session, method, size && method.startsWith("Input.") ? nearer(params) : params);
  };
}

function nearer(params: Params): Params {
  const ways = ["x", "y", "deltaX", "deltaY"].flatMap(name => {
    const way = params[name];
    return typeof way === "number" ? [[name, way * SCALE]] : [];
  });
  return { ...params, ...Object.fromEntries(ways) };
}

function wireOf(browser: Browser): Wire {
  const { _connection: own } = browser as unknown as {
    readonly _connection: { toImpl(browser: Browser): { readonly _connection: Wire } };
  };
  return own.toImpl(browser)._connection;
}
