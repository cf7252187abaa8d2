import { byFamily } from "./families";
import { KIND_WORDS } from "./familyPhrases";

/** What people write for the words that name kinds of cabinets: cut short, run together, another word, as dictation hears it. */
const OTHER_WORDS = byFamily([
  ["cab cb", "cabinet"],
  ["upper uppr overhead", "wall"],
  ["lower bottom bass", "base"],
  ["frig frige ref refrig refrigerator refridgerator", "fridge"],
  ["garbage waste wastebasket rubbish recycling recycle", "trash"],
  ["farmhouse apron", "farm"],
  ["mw micro mwave", "microwave"],
  ["dw", "dishwasher"],
  ["pannel", "panel"],
  ["drw dwr draw", "drawer"],
  ["sync", "sink"],
  ["fil fill", "filler"],
  ["van", "vanity"],
  ["diag", "diagonal"],
  ["crn cnr cor", "corner"],
  ["dec deco decor", "decorative"],
  ["trad", "traditional"],
  ["lt lite", "light"],
  ["kik", "kick"],
  ["bath", "bathroom"],
  ["suzan", "susan"],
  ["mld mldg", "molding"],
  ["tk tkick toekick toekik", "toe kick"],
  ["ls lazysusan", "lazy susan"],
  ["sb", "sink base"],
  ["db", "drawer base"],
  ["lr", "light rail"],
  ["rollout", "roll out"],
  ["pullout", "pull out"],
  ["touchup", "touch up"],
]);
const USUAL: ReadonlyMap<string, readonly string[]> = new Map(
  [...OTHER_WORDS].map(([word, usual]) => [word, usual.split(" ")]),
);

/** Without their vowels these would be "she", "try" and "to". */
const NEVER_SHORTENED: ReadonlySet<string> = new Set(["shoe", "tray", "toe"]);
const LONG_WORD = 5;
const WRITTEN_OUT = [...KIND_WORDS, "cabinet", "molding", ...[...USUAL.keys()].filter(word => word.length > LONG_WORD)];
const BY_SHORTENED: ReadonlyMap<string, string> = new Map(
  WRITTEN_OUT.filter(word => !NEVER_SHORTENED.has(word)).flatMap(word =>
    shortened(word).map(short => [short, word] as const),
  ),
);
/** With fewer consonants, too many words have the same. */
const TELLING_CONSONANTS = 4;
const BY_CONSONANTS: ReadonlyMap<string, string> = new Map(
  WRITTEN_OUT.map(word => [consonantsOf(word), word] as const).filter(([{ length }]) => length >= TELLING_CONSONANTS),
);

/** A word as the catalog has it. Vowels are what people leave out ("wll", "pnl") or, in long words, get wrong ("vanaty"). */
export function usualWords(word: string): readonly string[] {
  const whole = KIND_WORDS.has(word) ? word : (BY_SHORTENED.get(word) ?? BY_CONSONANTS.get(consonantsOf(word)) ?? word);
  return USUAL.get(word) ?? USUAL.get(whole) ?? [whole];
}

/** Every way to leave out vowels and doubled letters, but not the first letter or all other consonants. */
function shortened(word: string): readonly string[] {
  const forms = [...word.slice(1)].reduce(
    (shorter, letter, place) => {
      const mayGo = /[aeiou]/.test(letter) || letter === word[place];
      return shorter.flatMap(form => (mayGo ? [form + letter, form] : [form + letter]));
    },
    [word.charAt(0)],
  );
  return forms.filter(({ length }) => length > 1);
}

function consonantsOf(word: string): string {
  return (
    word.charAt(0) +
    word
      .slice(1)
      .replace(/[aeiou]/g, "")
      .replace(/([a-z])\1+/g, "$1")
  );
}
