import type { CustomScheme, Protocol, Session } from "electron";
import { Known } from "./known";
import { readiness } from "./readiness";
import { server } from "./server";

class ProtocolDouble extends Known implements Pick<Protocol, "handle" | "registerSchemesAsPrivileged"> {
  private scheme: string | null = null;

  registerSchemesAsPrivileged([scheme]: CustomScheme[]): void {
    readiness.tooLate("protocol.registerSchemesAsPrivileged");
    this.scheme = scheme?.scheme ?? null;
  }

  handle(scheme: string, answer: (request: Request) => Response | Promise<Response>): void {
    readiness.needed("protocol");
    if (scheme !== this.scheme) throw new Error(`The double of Electron has no pages of ${scheme}.`);
    server.answerPage = async path => answer(new Request(`${scheme}://app${path}`));
  }
}

/** The browser of the tests grants pages nothing either. */
class SessionDouble
  extends Known
  implements Pick<Session, "setPermissionCheckHandler" | "setPermissionRequestHandler">
{
  setPermissionCheckHandler(): void {}
  setPermissionRequestHandler(): void {}
}

class SessionsDouble extends Known {
  private readonly own = new SessionDouble();

  get defaultSession(): SessionDouble {
    readiness.needed("session");
    return this.own;
  }
}

export const protocol = new ProtocolDouble();
export const session = new SessionsDouble();
