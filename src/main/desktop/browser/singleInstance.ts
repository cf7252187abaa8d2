import { once } from "node:events";
import { mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from "node:fs";
import { connect, createServer, type Server, type Socket } from "node:net";
import { join } from "node:path";
import { codeOf } from "../../storage/nodeFiles";

/** A start tries again when the app that had the place has ended. */
const TRIES = 10;

type SecondStart = (args: readonly string[]) => string;

/** Where the app that runs listens. */
interface Place {
  /** Of any number of starts that try this at once, one gets true, and its server listens there. */
  take(server: Server): Promise<boolean>;
  /** Gives the answer of the app that has the place. Null: it has ended. */
  handOver(args: readonly string[]): Promise<string | null>;
}

/**
 * Claims the one place for an app with this folder. Later starts find it taken, hand over their arguments and get
 * the answer that `secondStart` gives them.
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

/** A pipe has no folder, and ends with its process. */
function pipeFor(folder: string): Place {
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
 * A socket outlives its process, and whoever removes a dead one must not hit a new one of the same name. So each start
 * listens under a name of its own, in a folder that it then moves into place. That fails while a socket is in there.
 */
function socketIn(folder: string): Place {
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

/** Whatever isn't a start's arguments gets no answer. */
async function answerStart(socket: Socket, secondStart: SecondStart): Promise<void> {
  const args: unknown = await received(socket)
    .then(JSON.parse)
    .catch(() => null);
  const isStart = Array.isArray(args) && args.every(arg => typeof arg === "string");
  socket.end(isStart ? JSON.stringify(secondStart(args)) : "");
}

/** A line, or all that the other side has to say: a pipe on Windows has no half that it could close to be answered. */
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
