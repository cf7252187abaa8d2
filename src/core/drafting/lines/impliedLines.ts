import { inProductLine, withSKU } from "../../cabinetList/catalog/itemVersions";
import { listCatalogOf } from "../../cabinetList/catalog/listCatalog";
import { lineIn } from "../../cabinetList/catalog/listDefaults";
import { colorKind, isAccessory, isOtherVersion, skuCore, skuProductLine } from "../../catalog/sku";
import { COLOR, colorsIn } from "../../language/colors";
import { everywhere } from "../../language/patterns";
import type { QuoteLine } from "../../quote/quoteLine";
import { type TrimBehind, trimBehind } from "../../trim/trimColors";
import { theOnly } from "../../values/lists";
import type { AnswerLine } from "../answer/draftAnswer";
import type { DraftChange } from "../draft";
import { NEGATION } from "../words/clauses";
import type { Heard } from "../words/heard";
import { phrases } from "../words/phrases";
import { type LineRequest, namesIn } from "./lineRequests";
import { linesAsked, verbsOf } from "./lineVerbs";
import { isOf, namesKind } from "./mentions";
import { givingWay, stepsOf } from "./otherColours";
import type { Items } from "./skuWords";

/** An answer, and the draft that it changes. */
interface Turn {
  readonly answer: readonly AnswerLine[];
  readonly changes: readonly DraftChange[];
  /** The quote's lines as that draft would leave them. */
  readonly before: readonly QuoteLine[];
  readonly heard: Heard;
  readonly items: Items;
}

const TRIM = phrases("trim|trims|(?<!(crown|base|shoe|scribe|corner) )mou?lding*|accessories");
const ONLY_CABINETS = phrases("(just|only) [the] (cabinets|doors|boxes)|(cabinets|doors|boxes) only|nothing else");
const ALL = phrases("everything|all|whole");
/** "Toe kick to match." */
const MATCHES = phrases("same colou?r|match*|as well|too|also");
const AS_BEFORE = phrases(
  "alone|as before|untouched|unchanged|back(?! (off|out))|original|previous|same|undo|again|the change",
  "(as|like|what|how) (it|they|that|those) (is|are|was|were)|(don't|never) (touch|change)",
);
/** "Leave it white." */
const REFERS = phrases("it|that|them|those|they|these");
const ANY_COLOR = everywhere`\b(?:${COLOR})\b`;
const COLOR_LAST = /^(?:please|then|though|\W)*$/;

/**
 * "Leave the sink base as it was": an answer may only take off the white one that the draft has put in the place of the navy
 * one. The navy one comes back if the words say so. Else the cabinet is to go.
 */
export function linesBack({ answer, before, changes, heard, items }: Turn): readonly AnswerLine[] {
  const steps = stepsOf(answer, before);
  return steps.flatMap(({ sku, by }) => {
    const own = changes.find(change => change.sku === sku && change.after.gt(change.before));
    const lowered = changes.filter(change => change.after.lt(change.before));
    const versions = lowered.filter(change => isOtherVersion(change.sku, sku));
    const alike = lowered.filter(
      change =>
        colorKind(change.sku) === colorKind(sku) && change.before.minus(change.after).eq(own?.after ?? change.after),
    );
    const replaced = theOnly(versions.length > 0 ? versions : alike);
    if (by >= 0 || !own || !replaced || steps.some(step => step.sku === replaced.sku || isOtherVersion(step.sku, sku)))
      return [];
    const isWhole = own.after.doubleValue() + by === own.before.doubleValue();
    if (!isLeft(sku, skuProductLine(replaced.sku), isWhole, heard, items)) return [];
    return [lineOf("add", replaced.sku, Math.min(-by, replaced.before.minus(replaced.after).doubleValue()))];
  });
}

/** Whether a cabinet is to be as it was before the draft, when it had the color `old`. */
function isLeft(sku: string, old: string, isWhole: boolean, heard: Heard, items: Items): boolean {
  const requests = linesAsked(heard.latest, items);
  const about = requests.filter(
    ({ before, text }) =>
      tells(text, sku, items) || (REFERS.test(text) && before !== null && tells(before.text, sku, items)),
  );
  if (requests.some(({ spared }) => tells(spared, sku, items))) return true;
  if (about.length === 0) return heard.takesBack;
  return about.some(request => {
    const { text } = request;
    const lines = colorsIn(text).map(color => lineIn(color, listCatalogOf(items)));
    if (lines.length === 0)
      return isWhole && (AS_BEFORE.test(text) || text.startsWith("not ") || verbsOf(request).stays);
    const { stays, takes } = verbsOf(request);
    if (lines.includes(old)) return !takes;
    // "The sink base looks odd in white", "she doesn't want it white", but "I don't want the white sink base"
    const [, behind = ""] = text.split(colorsIn(text).at(-1) ?? "");
    return !stays && (!takes || (NEGATION.test(text) && COLOR_LAST.test(behind)));
  });
}

export interface TrimFollowing {
  readonly lines: readonly AnswerLine[];
  /** The SKUs of trim that can't follow. */
  readonly left: readonly string[];
}

/**
 * Trim changes its color with the last cabinet that it goes with, also if the answer has only cabinets. `after` has the lines
 * as the answer leaves them, and `said` what was said of the draft before.
 */
export function trimFollowing(
  { answer, before, heard, items }: Turn,
  after: readonly QuoteLine[],
  quoted: readonly QuoteLine[],
  said: readonly string[],
): TrimFollowing {
  const [lines, left]: [AnswerLine[], string[]] = [[], []];
  for (const trim of trimBehind(before, after, quoted)) {
    const { sku, count, color } = trim;
    const item = theOnly(withSKU(sku, items));
    const twin = item && color && inProductLine(item, color, items);
    if (keepsColor(trim, heard, said, items)) continue;
    if (!twin || twin === item) left.push(sku);
    else {
      const off = lineOf("add", sku, -count);
      const replaced = givingWay(stepsOf([...answer, off], before), heard, items)(sku);
      lines.push(off);
      if (count > replaced) lines.push(lineOf("add", twin.sku, count - replaced));
    }
  }
  return { lines, left };
}

/** "Toe kick white", "don't touch the trim", "just the cabinets in navy". */
function keepsColor({ sku, color }: TrimBehind, { latest }: Heard, said: readonly string[], items: Items): boolean {
  const requests = linesAsked(latest, items);
  const isTold = ({ spared, text }: LineRequest) => tells(spared, sku, items) || tells(text, sku, items);
  const told = requests.findLast(isTold);
  const earlier = latest.some(reading => ALL.test(reading)) ? undefined : linesAsked(said, items).findLast(isTold);
  if (!told) return latest.some(reading => ONLY_CABINETS.test(reading)) || (earlier !== undefined && isKept(earlier));
  if (tells(told.spared, sku, items)) return true;
  // "Lowers navy with white toe kick."
  const text = told.text.split(/\bwith\b/).find(part => tells(part, sku, items)) ?? told.text;
  const lines = colorsIn(text).map(named => lineIn(named, listCatalogOf(items)));
  if (MATCHES.test(text)) return false;
  return lines.length > 0 ? lines.includes(color) === NEGATION.test(text) : isKept(told);
}

function isKept(request: LineRequest): boolean {
  return verbsOf(request).stays || AS_BEFORE.test(request.text) || NEGATION.test(request.text);
}

/** Whether a text names an item's kind, and not only its color. */
function tells(text: string, sku: string, items: Items): boolean {
  const isTrim = isAccessory(skuCore(sku));
  const { mentions } = namesIn(text.replace(ANY_COLOR, " "), items);
  // All lowers are "base", and so are toe kick and fillers.
  const isPlain = (word: string) => isTrim && (word === "base" || word === "wall");
  const kinds = mentions.filter(
    ({ code, words }) => code !== "" || namesKind(new Set([...words].filter(word => !isPlain(word)))),
  );
  return kinds.some(mention => isOf(sku, mention, items)) || (isTrim && TRIM.test(text));
}

function lineOf(action: AnswerLine["action"], sku: string, quantity: number): AnswerLine {
  return { action, sku, quantity, price: null, usualPrice: false, reason: "", source: "said", area: "" };
}
