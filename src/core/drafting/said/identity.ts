import { clausesOf, NEGATION } from "./clauses";
import { digitRuns, unbrokenDigitRuns } from "./digitRuns";
import { fieldsOf } from "./identityFields";
import { type Field, identityWords, isContent, isTelling } from "./identityWords";
import { phrases } from "./phrases";
import { ASKED } from "./requests";
import { spokenPhone } from "./spokenForms";

export type IdentityKind = "name" | "project" | "phone";
type NamedKind = Exclude<IdentityKind, "phone">;

const SHORTEST_PHONE = 7;
const ZOHO = phrases("zoho|books");

/** Whether a value was said, as what it is to be used for. */
export function saidIdentity(heard: readonly string[], value: string, kind: IdentityKind): boolean {
  return heard.some(reading => (kind === "phone" ? saysPhone(reading, value) : saysName(reading, value, kind)));
}

/** Whether another value of that kind was said, and not this one. */
export function namedAnother(heard: readonly string[], value: string, kind: IdentityKind): boolean {
  if (saidIdentity(heard, value, kind)) return false;
  return kind === "phone"
    ? heard.some(reading => unbrokenDigitRuns(reading).some(run => run.length >= SHORTEST_PHONE))
    : clausesSaid(heard).some(clause => !(kind === "name" && ZOHO.test(clause)) && namesAny(clause, kind));
}

/** Whether another customer in Zoho was asked for, and not this one. */
export function namedAnotherZoho(heard: readonly string[], value: string): boolean {
  if (saidIdentity(heard, value, "name")) return false;
  return clausesSaid(heard).some(clause => ASKED.zoho.test(clause) && namesAny(clause, "name"));
}

function saysPhone(reading: string, value: string): boolean {
  const digits = spokenPhone(value).replace(/\D/g, "");
  if (digits.length < SHORTEST_PHONE) return false;
  return digitRuns(reading).some(run => run === digits || run === `1${digits}` || digits === `1${run}`);
}

function saysName(reading: string, value: string, kind: NamedKind): boolean {
  const { words: wanted } = identityWords(value);
  if (wanted.every(word => word === "|")) return false;
  const { words, owners } = identityWords(reading);
  const fields = fieldsOf(words, owners);
  return words.some((_, start) => {
    const end = endOf(wanted, words, start);
    return end !== null && isWholeName(words, fields, start, end, kind);
  });
}

/** The place after the wanted words, if they begin at a place. The pause in "Mr. Lee" needn't be there. */
function endOf(wanted: readonly string[], words: readonly string[], start: number): number | null {
  let place = start;
  for (const word of wanted) {
    const isSaid = [word, `${word}s`, `${word}es`].includes(words[place] ?? "");
    if (isSaid) place += 1;
    else if (word !== "|") return null;
  }
  return place;
}

/** Whether some words of a reading can be of that kind, and aren't part of a longer name. */
function isWholeName(
  words: readonly string[],
  fields: readonly (Field | null)[],
  start: number,
  end: number,
  kind: NamedKind,
): boolean {
  const own = new Set(fields.slice(start, end));
  own.delete(null);
  if (own.has(kind === "name" ? "project" : "name")) return false;
  const isOfName = own.size > 0 ? isContent : (word: string) => isTelling(word, kind);
  if (!words.slice(start, end).some(isOfName)) return false;
  const goesOn = (place: number) => own.has(fields[place] ?? null) && isTelling(words[place] ?? "", kind);
  return !goesOn(words[start - 1] === "and" ? start - 2 : start - 1) && !goesOn(words[end] === "and" ? end + 1 : end);
}

function clausesSaid(heard: readonly string[]): readonly string[] {
  return heard.flatMap(reading => clausesOf(reading, NEGATION).flatMap(({ text, no }) => (no ? [] : [text])));
}

function namesAny(clause: string, kind: NamedKind): boolean {
  const { words, owners } = identityWords(clause);
  const fields = fieldsOf(words, owners);
  return words.some((word, place) => fields[place] === kind && isTelling(word, kind));
}
