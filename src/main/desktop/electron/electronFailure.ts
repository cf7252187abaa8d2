interface Known {
  /** What Node.js calls it. */
  readonly code: string;
  /** Only ever said of a connection that didn't come about. */
  readonly isUnconnected?: boolean;
}

const FAILURES: Readonly<Record<string, Known>> = {
  ERR_NAME_NOT_RESOLVED: { code: "ENOTFOUND", isUnconnected: true },
  ERR_CONNECTION_REFUSED: { code: "ECONNREFUSED", isUnconnected: true },
  ERR_PROXY_CONNECTION_FAILED: { code: "ECONNREFUSED", isUnconnected: true },
  ERR_TUNNEL_CONNECTION_FAILED: { code: "ECONNREFUSED", isUnconnected: true },
  ERR_CONNECTION_TIMED_OUT: { code: "ETIMEDOUT", isUnconnected: true },
  ERR_TIMED_OUT: { code: "ETIMEDOUT" },
  ERR_ADDRESS_UNREACHABLE: { code: "EHOSTUNREACH" },
  ERR_INTERNET_DISCONNECTED: { code: "ENETUNREACH" },
};

/**
 * The computer has gone from Wi-Fi to cable, or has got another network beside its own, as after sleep. Chromium then
 * ends requests that would get their answer if they were sent now.
 */
export function isNetworkChange(error: unknown): boolean {
  return error instanceof Error && "code" in error && error.code === "ERR_NETWORK_CHANGED";
}

/** Electron's failures are texts such as "net::ERR_TIMED_OUT". Gives the error that Node.js would fail with. */
export function electronFailure(error: Error, wasOnline: boolean): Error {
  const [, name = ""] = /^net::(ERR_\w+)/.exec(error.message) ?? [];
  const { code, isUnconnected } = FAILURES[name] ?? { code: name };
  // A computer can also get offline with a request under way.
  const isOffline = name === "ERR_INTERNET_DISCONNECTED" && !wasOnline;
  return Object.assign(error, { code, ...((isUnconnected || isOffline) && { syscall: "connect" }) });
}
