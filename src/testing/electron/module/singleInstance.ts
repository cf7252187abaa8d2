import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { join } from "node:path";
import { PATH } from "../wire";
import { server } from "./server";

/** What a second start tells the first. */
export interface SecondStart {
  readonly argv: string[];
  readonly folder: string;
  readonly data: unknown;
}

/**
 * One process at a time has a folder. Null: it is this one's, which hears of later starts. Otherwise the first one is being
 * told of this start.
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
  process.once("exit", () => rmSync(file)); // Another process may have this one's number next.
  server.startedAgain = details => onStart(details as SecondStart);
  return null;
}

/** The address of the process that has the folder. */
function runningIn(file: string): string | null {
  try {
    const { process: id, address } = JSON.parse(readFileSync(file, "utf8"));
    process.kill(id, 0); // Throws when there is no such process.
    return address;
  } catch {
    return null;
  }
}
