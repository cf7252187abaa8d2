import { type Words, wordSet } from "../words/phrases";
import { BUYERS, CUES, type Field, isCabinetWord, isContent, isTelling, PHRASE_ENDS, PLACES } from "./identityWords";

/** Words before "for" that announce a customer or project: "quote for Pat Lee". */
const MADE_FOR = wordSet("quote, estimate, bid, proposal, project, job");
const ARTICLES = wordSet("the, a, an, our, my, your, his, her, their");
const LEADS_BACK = wordSet("is, as");
const FIELD_ENDS = wordSet("for, from, at, with, to, by, in, on, is, of");

/**
 * Tells for each word whether it belongs to a name or a project. In "the customer is pat lee", the last three words
 * belong to the name.
 */
export function fieldsOf(words: Words, owners: ReadonlySet<number>): readonly (Field | null)[] {
  const fields: (Field | null)[] = words.map(() => null);
  for (const cue of words.keys()) {
    const field = cueAt(words, cue);
    if (!field || isOthersName(cue, words, owners)) continue;
    const places =
      field === "either" || readsForwards(words, cue)
        ? placesAfter(cue, field, words, owners)
        : placesBefore(cue, words);
    for (const place of places) fields[place] ??= field;
  }
  return fields;
}

/** Whether a name belongs to another person than the customer: "the installer's name is Sam". */
export function isOthersName(cue: number, words: Words, owners: ReadonlySet<number>): boolean {
  const owner = words[cue - 1] ?? "";
  return words[cue] === "name" && owners.has(cue - 1) && !CUES.has(owner) && !BUYERS.has(owner);
}

function cueAt(words: Words, place: number): Field | null {
  const word = words[place] ?? "";
  const before = words[place - 1] ?? "";
  if (word === "for") return MADE_FOR.has(before) ? "either" : null;
  // "The project name is Lake House" gives a project, not a customer's name.
  return (word === "name" && CUES.get(before)) || (CUES.get(word) ?? null);
}

/** Whether the name comes after the word that announces it: "the customer is pat lee", but not "pat lee is the customer". */
function readsForwards(words: Words, cue: number): boolean {
  const next = words[cue + 1] ?? "";
  let before = cue - 1;
  while (ARTICLES.has(words[before] ?? "")) before -= 1;
  const named = words[before] ?? "";
  const isNamedBefore = before === cue - 1 ? isTelling(named, "project") : LEADS_BACK.has(named);
  return isTelling(next, "project") || !isNamedBefore;
}

function placesBefore(cue: number, words: Words): readonly number[] {
  const places: number[] = [];
  let hasContent = false;
  for (let place = cue - 1; place >= 0 && !cueAt(words, place); place -= 1) {
    const word = words[place] ?? "";
    if (PHRASE_ENDS.has(word) || (hasContent && FIELD_ENDS.has(word))) break;
    places.push(place);
    hasContent ||= isContent(word);
  }
  return places;
}

function placesAfter(cue: number, field: Field, words: Words, owners: ReadonlySet<number>): readonly number[] {
  const places: number[] = [];
  const content: string[] = [];
  // "The job's in Quincy" names no project.
  if (words[cue + 1] === "in") return places;
  for (let place = cue + 1; place < words.length && !cueAt(words, place); place += 1) {
    const word = words[place] ?? "";
    const last = content.at(-1);
    if (PHRASE_ENDS.has(word)) {
      const mayGoOn = word === "and" && (field === "name" ? content.length === 1 : content.length > 0);
      if (!mayGoOn || !goesOn(place + 1, field, words)) break;
    }
    if (last && FIELD_ENDS.has(word)) break;
    if (last && field !== "project" && PLACES.has(word) && !PLACES.has(last)) break;
    places.push(place);
    if (isContent(word)) content.push(word);
    if (field !== "project" && owners.has(place)) break;
  }
  return places;
}

/** Whether a name or project continues after "and", as in "pat and sam lee". */
function goesOn(start: number, field: Field, words: Words): boolean {
  const longest = field === "name" ? 2 : 8;
  const next = words.slice(start, start + longest + 1);
  const end = next.findIndex(
    (word, place) => PHRASE_ENDS.has(word) || FIELD_ENDS.has(word) || cueAt(words, start + place),
  );
  const more = end < 0 ? next : next.slice(0, end);
  return (
    more.length > 0 &&
    more.length <= longest &&
    more.every(word => isTelling(word, field)) &&
    !more.every(isCabinetWord)
  );
}
