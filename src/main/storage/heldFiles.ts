import { closeSync, openSync, readdirSync, readSync } from "node:fs";
import { join } from "node:path";
import { pause } from "../../app/http/waits";
import { isHeld } from "./nodeFiles";

const TRIES = 30;
const PAUSE = 100;

/**
 * Waits briefly until no other program has the app's files open. Virus scanners often read them right after Windows has
 * started.
 */
export async function filesReleased(folder: string, isBusy = isHeldNow): Promise<void> {
  for (let tries = 0; tries < TRIES && filesIn(folder).some(isBusy); tries += 1) await pause(PAUSE);
}

/**
 * Lists the files that the app reads when it starts. Leaves out all others, because another program may keep them open
 * forever.
 */
function filesIn(folder: string): readonly string[] {
  try {
    const entries = readdirSync(folder, { withFileTypes: true });
    return entries
      .filter(entry => entry.isFile() && /\.jsonl?$/.test(entry.name))
      .map(({ name }) => join(folder, name));
  } catch {
    return [];
  }
}

function isHeldNow(path: string): boolean {
  try {
    const file = openSync(path, "r");
    try {
      readSync(file, new Uint8Array(1));
    } finally {
      closeSync(file);
    }
    return false;
  } catch (error) {
    return isHeld(error);
  }
}
