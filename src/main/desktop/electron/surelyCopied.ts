import { pause as sleep } from "../../../app/http/waits";

const TRIES = 4;
const PAUSE = 40;

let latest: Promise<unknown> = Promise.resolve();

/** Copies to the clipboard, checks the result and tries again if necessary. Electron doesn't report a failure. */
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

/** Copies a picture to the clipboard. To check the result, a text is copied first, which the picture must replace. */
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
    if (await isThere()) return; // The copy may have succeeded, and only the first check failed.
  }
  throw new Error("Another program is using the clipboard.");
}

/** Compares a copied text with the clipboard. Ignores changes that Windows makes, such as other line ends. */
export function isSameText(one: string, other: string): boolean {
  const plain = (text: string) => text.replaceAll("\r\n", "\n").replace(/\p{Surrogate}/gu, "\ufffd");
  return plain(one) === plain(other);
}
