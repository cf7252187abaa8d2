import { mkdirSync, rmSync } from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { join } from "node:path";

/**
 * Claims the one place for an app with this folder. Later starts find it taken and hand over their arguments.
 * Null: it was taken, and has been given the arguments of this start.
 */
export async function claimInstance(
  folder: string,
  args: readonly string[],
  secondStart: (args: readonly string[]) => void,
): Promise<Server | null> {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const place =
    process.platform === "win32"
      ? `\\\\.\\pipe\\${folder.replace(/[\\/:]+/g, "-")}` // A pipe has no folder.
      : join(folder, "instance.sock");
  if (await handOver(place, args)) return null;
  if (process.platform !== "win32") rmSync(place, { force: true }); // An app that was ended by force leaves it behind.

  const server = createServer({ allowHalfOpen: true }, socket => {
    let received = "";
    socket.setEncoding("utf8");
    socket.on("error", () => {});
    socket.on("data", part => {
      received += part;
    });
    socket.on("end", () => {
      socket.end("received");
      if (received) secondStart(JSON.parse(received));
    });
  });
  return new Promise((done, failed) => {
    server.once("error", failed);
    server.listen(place, () => done(server));
  });
}

function handOver(place: string, args: readonly string[]): Promise<boolean> {
  return new Promise(done => {
    const socket = connect({ path: place, allowHalfOpen: true }, () => socket.end(JSON.stringify(args)));
    socket.on("data", () => done(true));
    socket.on("close", () => done(false));
    socket.on("error", () => {}); // Closing follows.
  });
}
