/*
 * Turns a street into a key for comparing, not for display: spellings of one street that differ in
 * case, punctuation or abbreviation get the same text. Two word lists are expanded once, at load,
 * into lookup tables, and `streetKey` then cleans the text and replaces it word by word.
 */
import { splitWhitespace } from "../values/text";

/**
 * Equivalent spellings of words in street names, in groups separated by "|". Each group begins with the postal
 * abbreviation.
 */
const WORDS = `
  e east | n north | ne northeast | nw northwest | s south | se southeast | sw southwest | w west`;

/**
 * Spellings must be in lower case, as `streetKey` looks up lowercased words. A spelling listed in
 * two groups would take the key of the later one.
 */
const SUFFIXES = `
  aly alley ally | anx annex | arc arcade | ave avenue av aven avenu avn | bch beach | blf bluff bluf | blvd boulevard boul
  | bnd bend | br branch | brg bridge | brk brook | byp bypass bypas | cir circle circ crcl | clb club | clf cliff
  | cmn common | cmns commons | cor corner | cors corners | cres crescent crsent | crk creek | crse course | crst crest
  | cswy causeway | ct court crt | ctr center centre cent cntr | cts courts | cv cove | cyn canyon | dl dale | dr drive driv drv
  | est estate | ests estates | expy expressway expr express expw | ext extension extn | fld field | flds fields
  | fls falls | frd ford | frk fork | frks forks | frst forest | fry ferry | ft fort frt | fwy freeway frwy
  | gdn garden gardn | gdns gardens | gln glen | grn green | grv grove | gtwy gateway gtway | hbr harbor harbr
  | hl hill | hls hills | holw hollow hllw | hts heights ht | hvn haven | hwy highway hiway hway | is island | jct junction
  | knl knoll knol | knls knolls | lk lake | lks lakes | ln lane | lndg landing lndng | lp loop loops | mdw meadow
  | mdws meadows medows | ml mill | mls mills | mnr manor | mt mount mnt | mtn mountain mntn | opas overpass | orch orchard orchrd
  | ovl oval | park prk | pkwy parkway parkwy pkway pky | pl place | plz plaza plza | pne pine | pnes pines | pr prairie prr
  | prt port | psge passage | pt point | pts points | rd road | rdg ridge rdge | riv river rvr | rnch ranch | rte route
  | shr shore | shrs shores | smt summit sumit | spg spring spng | spgs springs | sq square sqr | st street str strt
  | sta station stn | strm stream | ter terrace terr | tpke turnpike trnpk | trce trace | trl trail trails | tunl tunnel
  | via viaduct | vis vista vst | vl ville | vlg village villg | vly valley vally | vw view | way wy | xing crossing crssng`;

const STREET_DIRECTIONS = wordTable(WORDS);
export const STREET_SUFFIXES = wordTable(SUFFIXES);

/** Returns equal keys for different spellings of a street, such as "12 N. E. Elm Street" and "12 northeast elm st". */
export function streetKey(street: string): string {
  // The order matters. Split directions are joined while their dots are still there: "n. e. elm"
  // becomes "ne. elm", then "ne  elm". Apostrophes vanish rather than become spaces, so "o'brien"
  // equals "obrien". `\b` knows only ASCII letters, so the lookahead keeps the "e" of a word like
  // "eñe" from being taken as a direction.
  const plain = street
    .toLowerCase()
    .replace(/\b([ns])\. ?([ew])\b(?!\p{L})/gu, "$1$2")
    .replace(/['’‘`]/g, "")
    .replace(/[.,#]/g, " ");
  // Words are replaced wherever they stand, so "9 Mill Road" gives "9 ml rd". House numbers and
  // unlisted names stay as they are.
  return splitWhitespace(plain)
    .map(word => STREET_DIRECTIONS.get(word) ?? STREET_SUFFIXES.get(word) ?? word)
    .join(" ");
}

/** Maps each spelling to the first spelling of its group. */
function wordTable(groups: string): ReadonlyMap<string, string> {
  return new Map(
    groups.split("|").flatMap(group => {
      const words = splitWhitespace(group);
      // The first spelling also maps to itself, so "st" and "street" both give "st".
      return words.map(word => [word, words[0] ?? word] as const);
    }),
  );
}
