import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { join } from "node:path";
import { PATH } from "../wire";
import { server } from "./server";

/** Data that a second start of the app passes to the first process. */
export interface SecondStart {
  readonly argv: string[];
  readonly folder: string;
  readonly data: unknown;
}

/**
 * Lets only one process use a data folder. Returns null if this process may use the folder. Otherwise resolves once the
 * process in the folder knows about this start.
 */
export function claimPlace(
  folder: string,
  start: SecondStart,
  onStart: (start: SecondStart) => void,
): Promise<unknown> | null {
  const file = join(folder, "lockfile");
  const first = runningIn(file);
  if (first) {
    return new Promise(resolve => {
      request(first + PATH.start, { method: "POST", headers: { "Content-Type": "text/plain" } }, resolve).end(
        JSON.stringify(start),
      );
    });
  }
  writeFileSync(file, JSON.stringify({ process: process.pid, address: server.address }));
  process.once("exit", () => rmSync(file)); // Removed at the end, because another process could get this ID next.
  server.startedAgain = details => onStart(details as SecondStart);
  return null;
}

/** Address of the process that uses the folder, or null. */
function runningIn(file: string): string | null {
  try {
    const { process: id, address } = JSON.parse(readFileSync(file, "utf8"));
    process.kill(id, 0); // Throws if the process doesn't exist.
    return address;
  } catch {
    return null;
  }
}
