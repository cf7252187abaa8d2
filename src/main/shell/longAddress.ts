import { randomUUID } from "node:crypto";
import { once } from "node:events";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import type { Desktop } from "../desktop/desktop";

/** Windows can't pass addresses of more than about 2,080 characters to a browser. */
const LONGEST_OPENED = 2_000;
const WAITS_FOR_BROWSER = 60_000;

type Opener = Pick<Desktop, "openAddress">;

/** Opens an https address of any length in the user's browser. Rejects if the browser didn't receive it. */
export function openInBrowser(desktop: Opener, address: string): Promise<void> {
  const { href } = new URL(address); // Escaped, as Windows and HTTP headers need it.
  return href.length > LONGEST_OPENED ? openByRedirect(desktop, href) : desktop.openAddress(address);
}

/** Opens an address that is too long for Windows. The browser gets a short local address that redirects to the long one. */
async function openByRedirect(desktop: Opener, address: string): Promise<void> {
  const path = `/${randomUUID()}`;
  const server = createServer().on("connection", socket => socket.unref());
  await once(server.listen(0, "127.0.0.1").unref(), "listening");
  const { port } = server.address() as AddressInfo;
  let timer: NodeJS.Timeout | undefined;
  try {
    await new Promise<void>((fetched, failed) => {
      timer = setTimeout(() => failed(new Error("The browser didn't ask for the address.")), WAITS_FOR_BROWSER).unref();
      redirectOnce(server, path, address, fetched);
      desktop.openAddress(`http://127.0.0.1:${port}${path}`).catch(failed);
    });
  } finally {
    clearTimeout(timer);
    server.close().closeAllConnections(); // Browsers also open spare connections.
  }
}

function redirectOnce(server: Server, path: string, address: string, sent: () => void): void {
  let isAnswered = false;
  server.on("request", (request, response) => {
    if (isAnswered || request.method !== "GET" || request.url !== path) {
      response.writeHead(404, { "Cache-Control": "no-store" }).end();
      return;
    }
    isAnswered = true;
    response.writeHead(303, { Location: address, "Cache-Control": "no-store", Connection: "close" }).end(sent);
  });
}
