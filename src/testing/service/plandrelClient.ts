import { type ClientOptions, PlandrelClient } from "../../core/plandrel/plandrelClient";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { connectionWith, drivenTransport } from "./plandrel";

/** Client that gets its responses from the test. `saved` lists every sign-in that the client has stored. */
export function drivenClient(connection: Partial<PlandrelConnection> = {}, options: Partial<ClientOptions> = {}) {
  const service = drivenTransport();
  const saved: (PlandrelConnection | null)[] = [];
  const client = new PlandrelClient(connectionWith(connection), {
    transport: service.transport,
    streamTransport: null,
    save: signIn => void saved.push(signIn),
    saveProblem: () => undefined,
    ended: () => undefined,
    moved: () => undefined,
    now: () => Date.UTC(2026, 0),
    ...options,
  });
  return { client, service, saved };
}
