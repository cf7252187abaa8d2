import { mkdirSync, rmSync } from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { join } from "node:path";

/**
 * Claims the one place for an app with this folder. Later starts find it taken, hand over their arguments and get
 * the answer that `secondStart` gives them.
 */
export async function claimInstance(
  folder: string,
  args: readonly string[],
  secondStart: (args: readonly string[]) => string,
): Promise<{ readonly server: Server } | { readonly answer: string }> {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const place =
    process.platform === "win32"
      ? `\\\\.\\pipe\\${folder.replace(/[\\/:]+/g, "-")}` // A pipe has no folder.
      : join(folder, "instance.sock");
  const answer = await handOver(place, args);
  if (answer !== null) return { answer };
  if (process.platform !== "win32") rmSync(place, { force: true }); // An app that was ended by force leaves it behind.

  const server = createServer({ allowHalfOpen: true }, socket => {
    let received = "";
    socket.setEncoding("utf8");
    socket.on("error", () => {});
    socket.on("data", part => {
      received += part;
    });
    socket.on("end", () => {
      if (received) socket.end(JSON.stringify(secondStart(JSON.parse(received))));
      else socket.end();
    });
  });
  return new Promise((done, failed) => {
    server.once("error", failed);
    server.listen(place, () => done({ server }));
  });
}

/** Null: nobody is there. */
function handOver(place: string, args: readonly string[]): Promise<string | null> {
  return new Promise(done => {
    const socket = connect({ path: place, allowHalfOpen: true }, () => socket.end(JSON.stringify(args)));
    socket.on("data", answer => done(JSON.parse(answer.toString())));
    socket.on("close", () => done(null));
    socket.on("error", () => {}); // Closing follows.
  });
}
