/*
 * Stands in for Electron's `protocol` and `session`. The scheme registered before the app is ready
 * is the one that `handle` accepts afterwards; `handle` then gives the app's answering function to
 * the server, which calls it for page requests. Sessions are separate from that: each holds its
 * own connections, and a partition's session is created when first asked for.
 */
import type { CustomScheme, Protocol, Session } from "electron";
import { checkOptions, Known } from "./known";
import { Connections } from "./net";
import { readiness } from "./readiness";
import { server } from "./server";

class ProtocolDouble extends Known implements Pick<Protocol, "handle" | "registerSchemesAsPrivileged"> {
  private scheme: string | null = null;

  registerSchemesAsPrivileged([scheme]: CustomScheme[]): void {
    readiness.tooLate("protocol.registerSchemesAsPrivileged");
    // Keeps only the first scheme of the list. After an empty list, `handle` rejects any scheme.
    this.scheme = scheme?.scheme ?? null;
  }

  handle(scheme: string, answer: (request: Request) => Response | Promise<Response>): void {
    readiness.needed("protocol");
    if (scheme !== this.scheme) throw new Error(`The double of Electron has no pages of ${scheme}.`);
    server.answerPage = async path => answer(new Request(`${scheme}://app${path}`));
  }
}

/** Ignores permission handlers, because the tests' browser grants pages no permissions. */
class SessionDouble
  extends Known
  implements Pick<Session, "closeAllConnections" | "setPermissionCheckHandler" | "setPermissionRequestHandler">
{
  connections = new Connections();

  /** Fails requests in flight, too. */
  async closeAllConnections(): Promise<void> {
    this.connections.destroy();
    // Callers must read `connections` anew, since an object they kept is destroyed.
    this.connections = new Connections();
  }

  setPermissionCheckHandler(): void {}
  setPermissionRequestHandler(): void {}

  async resolveProxy(_address: string): Promise<string> {
    return "DIRECT";
  }
}

class SessionsDouble extends Known {
  private readonly own = new SessionDouble();
  private readonly partitions = new Map<string, SessionDouble>();

  get defaultSession(): SessionDouble {
    readiness.needed("session");
    return this.own;
  }

  fromPartition(name: string, options: Electron.FromPartitionOptions): SessionDouble {
    readiness.needed("session");
    checkOptions(options, ["cache"]);
    const found = this.partitions.get(name) ?? new SessionDouble();
    this.partitions.set(name, found);
    return found;
  }
}

export const protocol = new ProtocolDouble();
export const session = new SessionsDouble();
