import { type ChildProcess, fork } from "node:child_process";
import { fileURLToPath } from "node:url";

const STARTER = fileURLToPath(new URL("starter.mjs", import.meta.url));

/** Message to the starter process: start a program, or send it a signal. */
export interface Wish {
  readonly id: number;
  readonly args?: readonly string[];
  readonly env?: NodeJS.ProcessEnv;
  readonly signal?: NodeJS.Signals;
}

interface News {
  readonly id: number;
  readonly said?: string;
  /** Null if a signal ended the program. */
  readonly code?: number | null;
}

/** Program started for a test. Killed at the latest when the test worker ends. */
export interface Program {
  /** First output of the program. */
  readonly said: Promise<string>;
  /** Exit code, or 0 if a signal ended the program. */
  readonly ended: Promise<number>;
  kill(signal?: NodeJS.Signals): void;
}

let starter: ChildProcess | null = null;
let latest = 0;

export function startNode(args: readonly string[], env: NodeJS.ProcessEnv): Program {
  starter ??= fork(STARTER, { execArgv: [] }).setMaxListeners(0);
  const messages: ChildProcess = starter;
  latest += 1;
  const id = latest;
  const ask = (wish: Omit<Wish, "id">) => messages.send({ id, ...wish });
  const news = <Told>(told: (news: News) => Told | undefined) =>
    new Promise<Told>(resolve => {
      const hear = (each: News) => {
        const found = each.id === id ? told(each) : undefined;
        if (found === undefined) return;
        messages.off("message", hear);
        resolve(found);
      };
      messages.on("message", hear);
    });
  const said = news(each => each.said?.trim());
  const ended = news(({ code }) => (code === undefined ? undefined : Number(code)));
  ask({ args, env });
  return { said, ended, kill: (signal = "SIGTERM") => ask({ signal }) };
}
