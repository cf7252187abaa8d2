import { once } from "node:events";
import { mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from "node:fs";
import { connect, createServer, type Server, type Socket } from "node:net";
import { join } from "node:path";
import { codeOf } from "../../storage/nodeFiles";

/** Attempts to start. Another one is needed if the running app ends at that moment. */
const TRIES = 10;

type SecondStart = (args: readonly string[]) => string;

/** Pipe or socket through which a new start reaches the app that already runs. */
interface InstanceLock {
  /** Returns true if this start may run the app. If several starts try at once, only one gets true. */
  take(server: Server): Promise<boolean>;
  /** Returns the answer of the running app. Null if that app has ended. */
  handOver(args: readonly string[]): Promise<string | null>;
}

/**
 * Ensures that only one app runs for a data folder. Later starts pass it their arguments and get the answer of
 * `secondStart`.
 */
export async function claimInstance(
  folder: string,
  args: readonly string[],
  secondStart: SecondStart,
): Promise<{ readonly server: Server } | { readonly answer: string }> {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const place = process.platform === "win32" ? pipeFor(folder) : socketIn(folder);
  for (let tries = 0; tries < TRIES; tries += 1) {
    const server = createServer({ allowHalfOpen: true }, socket => void answerStart(socket, secondStart));
    if (await place.take(server)) return { server };
    server.close();
    const answer = await place.handOver(args);
    if (answer !== null) return { answer };
  }
  throw new Error("The app runs already, and doesn't answer.");
}

/** Windows removes a pipe when its process ends, so there is nothing to clean up. */
function pipeFor(folder: string): InstanceLock {
  const path = `\\\\.\\pipe\\${folder.replace(/[\\/:]+/g, "-")}`;
  return {
    take: server =>
      once(server.listen(path), "listening").then(
        () => true,
        error => falseIfTaken(error, "EADDRINUSE"),
      ),
    handOver: args => ask(path, args).catch(() => null),
  };
}

/**
 * A socket's file remains after its process has ended, and deleting it could hit a new socket of that name. So each
 * start listens in its own folder and then renames the folder to "instance", which fails while a socket is in there.
 */
function socketIn(folder: string): InstanceLock {
  const place = join(folder, "instance");
  return {
    async take(server) {
      const own = mkdtempSync(join(folder, "start-"));
      await once(server.listen(join(own, own.slice(-6))), "listening");
      try {
        renameSync(own, place);
        return true;
      } catch (error) {
        rmSync(own, { recursive: true });
        return falseIfTaken(error, "ENOTEMPTY", "EEXIST");
      }
    },
    async handOver(args) {
      const [name] = readdirSync(place);
      if (!name) return null;
      return ask(join(place, name), args).catch(error => {
        if (["ECONNREFUSED", "ENOTSOCK"].includes(codeOf(error))) rmSync(join(place, name), { force: true });
        return null;
      });
    },
  };
}

function falseIfTaken(error: unknown, ...codes: readonly string[]): false {
  if (codes.includes(codeOf(error))) return false;
  throw error;
}

async function ask(path: string, args: readonly string[]): Promise<string> {
  const socket = connect(path);
  socket.write(`${JSON.stringify(args)}\n`);
  return JSON.parse(await received(socket));
}

/** Sends an empty answer if the message isn't a list of arguments. */
async function answerStart(socket: Socket, secondStart: SecondStart): Promise<void> {
  const args: unknown = await received(socket)
    .then(JSON.parse)
    .catch(() => null);
  const isStart = Array.isArray(args) && args.every(arg => typeof arg === "string");
  socket.end(isStart ? JSON.stringify(secondStart(args)) : "");
}

/**
 * Reads one line, or everything until the sender ends. On Windows, a sender that ends its pipe can't receive the
 * answer, so it sends a line.
 */
function received(socket: Socket): Promise<string> {
  return new Promise((done, failed) => {
    const parts: Buffer[] = [];
    const end = () => done(Buffer.concat(parts).toString());
    socket.on("data", part => {
      parts.push(part);
      if (part.includes("\n")) end();
    });
    socket.on("end", end);
    socket.on("error", failed);
  });
}
