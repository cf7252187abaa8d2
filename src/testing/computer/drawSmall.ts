import type { Browser } from "playwright-core";

/** Factor for the width and height of drawn pages. */
const SCALE = 0.1;
const SET_SIZE = "Emulation.setDeviceMetricsOverride";

type Params = Readonly<Record<string, unknown>>;

/** Playwright's internal connection to Chromium. */
interface Wire {
  _rawSend(session: string, method: string, params: Params): number;
  readonly _sessions: ReadonlyMap<string, { send(method: string, params: Params): Promise<unknown> }>;
}

/**
 * Draws pages at a tenth of their size until a screenshot is taken, which saves a tenth of the tests' processor time.
 * The layout stays the same. Changes Playwright's messages to Chromium, because Playwright has no option for this.
 */
export function drawSmall(browser: Browser): void {
  const wire = wireOf(browser);
  const send = wire._rawSend.bind(wire);
  /** Original sizes of the pages that are drawn small, by session ID. */
  const sizes = new Map<string, Params>();
  wire._rawSend = (session, method, params) => {
    if (method === SET_SIZE && sizes.get(session) !== params) {
      sizes.set(session, params);
      return send(session, method, { ...params, scale: SCALE });
    }
    const size = sizes.get(session);
    if (size && method === "Page.captureScreenshot") {
      void wire._sessions.get(session)?.send(SET_SIZE, size); // Restores the full size: a size that is sent again isn't scaled.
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
