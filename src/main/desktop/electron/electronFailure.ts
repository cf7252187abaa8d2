interface Known {
  /** Error code that Node.js uses for this failure. */
  readonly code: string;
  /** True if this error occurs only before a connection exists, so nothing was sent. */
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

/** True if the request failed because the computer changed its network, for example from Wi-Fi to cable. */
export function isNetworkChange(error: unknown): boolean {
  return error instanceof Error && "code" in error && error.code === "ERR_NETWORK_CHANGED";
}

/**
 * Adds the error code that Node.js uses for this failure. Electron's errors have only a text such as
 * "net::ERR_TIMED_OUT".
 */
export function electronFailure(error: Error, wasOnline: boolean): Error {
  const [, name = ""] = /^net::(ERR_\w+)/.exec(error.message) ?? [];
  const { code, isUnconnected } = FAILURES[name] ?? { code: name };
  // If the computer went offline during the request, it may have been sent.
  const isOffline = name === "ERR_INTERNET_DISCONNECTED" && !wasOnline;
  return Object.assign(error, { code, ...((isUnconnected || isOffline) && { syscall: "connect" }) });
}
