import { pause as sleep } from "../../../app/http/waits";

const TRIES = 4;
const PAUSE = 40;

let latest: Promise<unknown> = Promise.resolve();

/**
 * Electron doesn't say when another program has the clipboard open: whoever pastes then gets what was copied before. Such a
 * program lets go of it within moments. What is copied meanwhile waits, or the older text would take its place.
 */
export function surelyCopied(
  write: () => Promise<void>,
  isCopied: () => Promise<boolean>,
  pause = PAUSE,
): Promise<void> {
  const copying = latest.then(() => tryToCopy(write, isCopied, pause));
  latest = copying.catch(() => null);
  return copying;
}

interface Texts {
  hasText(): Promise<boolean>;
  writeText(text: string): Promise<void>;
}

/**
 * A picture can't be told from the one that was copied before. So it is written in the place of a text, and is there when
 * that has gone.
 */
export function pictureSurelyCopied(
  { hasText, writeText }: Texts,
  write: () => Promise<void>,
  pause = PAUSE,
): Promise<void> {
  let replacesText = false;
  return surelyCopied(
    async () => {
      if (!(await hasText())) await writeText(" ");
      replacesText = await hasText();
      if (replacesText) await write();
    },
    async () => replacesText && !(await hasText()),
    pause,
  );
}

async function tryToCopy(write: () => Promise<void>, isCopied: () => Promise<boolean>, pause: number): Promise<void> {
  const isThere = () => isCopied().catch(() => false);
  for (let tries = 0; tries < TRIES; tries += 1) {
    await write().catch(error => console.error(error));
    if (await isThere()) return;
    await sleep(pause);
    if (await isThere()) return; // Only the look at it had been refused.
  }
  throw new Error("Another program is using the clipboard.");
}

/** What Windows gives back of a text may have other line ends, and no half characters. */
export function isSameText(one: string, other: string): boolean {
  const plain = (text: string) => text.replaceAll("\r\n", "\n").replace(/\p{Surrogate}/gu, "\ufffd");
  return plain(one) === plain(other);
}
