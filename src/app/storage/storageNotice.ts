import type { TriedAgain } from "./keptChoices";
import { KEPT_FILES } from "./keptFiles";
import type { FileStorage } from "./persistence";

const SENTENCES: Readonly<Record<NonNullable<TriedAgain["trouble"]>, (what: string) => string>> = {
  held: what =>
    `Another program has ${what} open. Tessan reads them as soon as it can, and adds what you change until then.`,
  damaged: what =>
    `What was saved of ${what} on this PC is damaged, so Tessan began anew. It keeps the damaged file beside the new one.`,
  unwritten: what =>
    `Tessan can't save ${what} on this PC now. Check available disk space. It tries again until you quit.`,
};

/** Why choices aren't there, or won't last. Null while all is well. */
export function storageNotice({ choices }: FileStorage): string | null {
  const troubles = new Map<TriedAgain["trouble"], string[]>();
  for (const { file, trouble } of choices) {
    const what = KEPT_FILES[file];
    if (trouble && what) troubles.set(trouble, [...(troubles.get(trouble) ?? []), what]);
  }
  const sentences = [...troubles].map(([trouble, what]) => trouble && SENTENCES[trouble](what.join(" and ")));
  return sentences.join(" ") || null;
}
