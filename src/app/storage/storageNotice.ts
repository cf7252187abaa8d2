import type { RetriedFile } from "./keptChoices";
import { KEPT_FILES } from "./keptFiles";
import type { FileStorage } from "./persistence";

/** Placeholder in the messages below. It is replaced by words such as "your settings and your themes". */
const WHAT = "{what}";

const SENTENCES: Readonly<Record<NonNullable<RetriedFile["trouble"]>, (why: string) => string>> = {
  held: () =>
    `Another program has ${WHAT} open. Tessan reads them as soon as it can, and adds what you change until then.`,
  damaged: () =>
    `What was saved of ${WHAT} on this PC is damaged, so Tessan began anew. It keeps the damaged file beside the new one.`,
  unwritten: why => `Tessan can't save ${WHAT} on this PC now. ${why} Tessan tries again until you quit.`,
};

/** Warning about settings or themes that can't be read or saved. Null if there is no problem. */
export function storageNotice(storage: FileStorage): string | null {
  const names = new Map<string, string[]>();
  for (const { file, trouble } of storage.retriedFiles) {
    const what = KEPT_FILES[file];
    if (!trouble || !what) continue;
    const sentence = SENTENCES[trouble](storage.whyUnsaved(file));
    names.set(sentence, [...(names.get(sentence) ?? []), what]);
  }
  return [...names].map(([sentence, what]) => sentence.replace(WHAT, what.join(" and "))).join(" ") || null;
}
