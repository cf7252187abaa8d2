import { setTimeout as sleep } from "node:timers/promises";

const TRIES = 4;
const PAUSE = 40;

/**
 * Electron doesn't say when another program has the clipboard open: whoever pastes then gets what was copied before. Such a
 * program lets go of it within moments.
 */
export async function surelyCopied(write: () => void, isCopied: () => boolean, pause = PAUSE): Promise<void> {
  for (let tries = 0; tries < TRIES; tries += 1) {
    write();
    if (isCopied()) return;
    await sleep(pause);
    if (isCopied()) return; // Only the look at it had been refused.
  }
  throw new Error("Another program is using the clipboard.");
}

/** What Windows gives back of a text may have other line ends, and no half characters. */
export function isSameText(one: string, other: string): boolean {
  const plain = (text: string) => text.replaceAll("\r\n", "\n").replace(/\p{Surrogate}/gu, "\ufffd");
  return plain(one) === plain(other);
}
