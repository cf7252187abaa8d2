import { once } from "node:events";
import { mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from "node:fs";
import { connect, createServer, type Server, type Socket } from "node:net";
import { join } from "node:path";
import { codeOf } from "../../storage/nodeFiles";

/**
 * Maximum attempts to either start the app or reach the app that already runs. An attempt fails if the running app ends
 * in the middle of it.
 */
const TRIES = 10;

type SecondStart = (args: readonly string[]) => string;

/** Pipe or socket that shows whether the app already runs, and passes arguments to it. */
interface InstanceLock {
  /** Returns true if this process may run the app. If several processes try at once, only one gets true. */
  take(server: Server): Promise<boolean>;
  /**
   * Sends the arguments to the running app and returns its answer. Null if the app can't be reached, for example
   * because it has just ended.
   */
  handOver(args: readonly string[]): Promise<string | null>;
}

/**
 * Ensures that only one process runs the app with a data folder. Any other process passes `args` to it and gets its
 * answer.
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

/**
 * Creates the lock on Windows: a named pipe, which only one process can create. Windows removes the pipe when the
 * process ends.
 */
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
 * Lock on systems other than Windows. Renaming a folder to "instance" fails while "instance" contains a socket. Each
 * socket has a different name, so that deleting an old one can't delete a new one.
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

/** Answers a process that has started the app again. The answer is empty if that process didn't send a list of arguments. */
async function answerStart(socket: Socket, secondStart: SecondStart): Promise<void> {
  const args: unknown = await received(socket)
    .then(JSON.parse)
    .catch(() => null);
  const isStart = Array.isArray(args) && args.every(arg => typeof arg === "string");
  socket.end(isStart ? JSON.stringify(secondStart(args)) : "");
}

/**
 * Reads until a line break, or until the connection closes. On Windows, a sender that wants an answer mustn't close the
 * connection first.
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
