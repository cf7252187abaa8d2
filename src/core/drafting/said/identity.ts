import { clausesOf, NEGATION } from "./clauses";
import { digitRuns, unbrokenDigitRuns } from "./digitRuns";
import { fieldsOf } from "./identityFields";
import { type Field, identityWords, isContent, isTelling, PLACES } from "./identityWords";
import { isGiven, isRefused, isSomethingElse } from "./namesBeside";
import { phrases } from "./phrases";
import { ASKED, INSTEAD_OF } from "./requests";
import { spokenPhone } from "./spokenForms";

export type IdentityKind = "name" | "project" | "phone";
type NamedKind = Exclude<IdentityKind, "phone">;

const SHORTEST_PHONE = 7;
const ZOHO = phrases("zoho|books");

/** Whether a value was said, as what it is to be used for. One that takes another's place has to be given as such. */
export function saidIdentity(heard: readonly string[], value: string, kind: IdentityKind, takesPlace = false): boolean {
  // It was too long to be read whole.
  if (value.endsWith("…")) return false;
  return heard.some(reading =>
    kind === "phone" ? saysPhone(reading, value) : saysName(reading, value, kind, takesPlace),
  );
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

function saysName(reading: string, value: string, kind: NamedKind, takesPlace: boolean): boolean {
  const { words: wanted } = identityWords(value);
  if (wanted.every(word => word === "|")) return false;
  const { words, owners } = identityWords(reading.replace(INSTEAD_OF, " "));
  const fields = fieldsOf(words, owners);
  const places = words.flatMap((_, start) => {
    const end = endOf(wanted, words, start);
    if (end === null || isRefused(words, start)) return [];
    return [{ start, end, own: new Set(fields.slice(start, end).filter(field => field !== null)) }];
  });
  const isLabelled = places.some(({ start, end, own }) => isWholeName(words, fields, start, end, own, kind));
  if (isLabelled || places.some(({ own }) => own.size > 0)) return isLabelled;
  // "The Lee kitchen" is a project, "Lee" alone a person.
  if (kind === "project") return wanted.some(word => PLACES.has(word)) && places.length > 0;
  const isAnotherNamed = words.some((word, place) => fields[place] === "name" && isTelling(word, "name"));
  return (
    wanted.some(word => isTelling(word, "name")) &&
    !PLACES.has(wanted.at(-1) ?? "") &&
    places.some(({ start, end }) => !(takesPlace || isAnotherNamed) || isGiven(words, start, end)) &&
    !places.some(({ start, end }) => isSomethingElse(words, owners, start, end))
  );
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

/** Whether some words have that field, and aren't part of a longer name. */
function isWholeName(
  words: readonly string[],
  fields: readonly (Field | null)[],
  start: number,
  end: number,
  own: ReadonlySet<Field>,
  kind: NamedKind,
): boolean {
  if (own.size === 0 || own.has(kind === "name" ? "project" : "name")) return false;
  if (!words.slice(start, end).some(isContent)) return false;
  const goesOn = (place: number) => own.has(fields[place] as Field) && isTelling(words[place] ?? "", kind);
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
