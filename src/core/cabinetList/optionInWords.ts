import { exactHit, fromHit } from "./exactHit";
import { phraseAmong } from "./familyPhrases";
import { type ListContext, type ListReading, listReading } from "./listReading";

/** "B18 trash" has the code of the plain cabinet, and in words an option that the catalog has under another. */
export function withOptionInWords(reading: ListReading, words: readonly string[], context: ListContext): ListReading {
  const [plain] = reading.candidates;
  const tail = phraseAmong(words)?.tail;
  const hit = plain && tail ? exactHit(plain.core + tail, context.catalog) : null;
  if (!hit) return reading;
  const offered = [...fromHit(hit, context).candidates, ...reading.candidates];
  const note = `The code is ${plain?.core}, but the words describe ${offered[0]?.core}. Pick one.`;
  return { ...listReading("choose", offered, note), quantity: reading.quantity };
}
