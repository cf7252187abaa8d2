import { CatalogCategory } from "../../catalog/catalogCategory";
import { isAccessory, isOtherVersion, skuCore, skuProductLine } from "../../catalog/sku";
import { lineLabel, type QuoteLine } from "../../quote/quoteLine";
import type { AnswerLine } from "../answer/draftAnswer";
import type { Heard } from "../words/heard";
import { phrases } from "../words/phrases";
import { staysByWords, tells } from "./impliedLines";
import { isNamed, type LineRequest, type Names, namesIn } from "./lineRequests";
import { linesAsked, verbsOf } from "./lineVerbs";
import { isOf, type Mention } from "./mentions";
import { ADDS, replacedCountOf, type Step, stepsOf } from "./otherColours";
import { isSwap, removalAsked } from "./removals";
import { type Items, kindOf } from "./skuWords";

/** Words for all cabinets of a quote: "the same kitchen in gray". */
const WHOLE = phrases("kitchen|everything|all|whole|lot");
/** Clear requests to remove or replace an item. Leaves out vague ones: "no drawers there", "without the sink". */
const DROPS = phrases(
  "remove|drop|delete|lose|scrap|ditch|cancel|kill|get rid|take …3 (off|out|away)|swap*|switch*|replac*|exchang*",
  "(instead|in place) of|skip|forget|(don't|dont|doesn't|doesnt) (want|need) the|(?<!it )\\d (of|less|fewer)|(make|turn|change) \\d",
  "(no \\S+( kick| molding)?|off|out|gone)(?=$| no )",
);
/** Words for new items: "3 b24 in navy", but not "the 3 b24s in navy" or "the sink is a 33". */
const NEW = phrases(
  "(?<!(the|those|these|all|both|other|his|her|their|my|our|is|are|'s|be|last|first) )(an?|[1-8])(?!″| of| less| fewer|$)",
);
/** Words that correct what the user said before. */
const CORRECTS = phrases(
  "actually|no|nope|wait|sorry|correction|instead|rather|make|swap|change|replace|switch|after all|misheard|meant|wrong|wider",
  "(should|needs to|must|can|could) be|becomes?|too|taller|other hand|where it says|in place of|(with|as|to) (doors|drawers)",
);
/** Words that lead to a new item, such as its place in the room: "30x12 over the fridge". */
const PLACE = phrases(
  "(?<=^)(and|plus|also|n)|over|above|next to|beside|between|where|hole|spot|back|again|at least|(other|either|each|left|right|far) (side|end|wall)",
);

/**
 * Finds lines that the AI's answer leaves as they are, although the user asked to change or remove them. `before`: lines
 * that the quote would have without the answer.
 */
export function forgottenLines(
  answer: readonly AnswerLine[],
  before: readonly QuoteLine[],
  heard: Heard,
  items: Items,
): readonly string[] {
  const untouched = before.filter(line => !answer.some(({ sku }) => sku === lineLabel(line)));
  // Tests what it would mean to remove these lines as well.
  const removals = untouched.map(line => ({ sku: lineLabel(line), by: -line.quantity.doubleValue() }));
  const test = new ForgottenTest(stepsOf(answer, before), removals, before, heard, items);
  return removals.filter(line => test.isForgotten(line)).map(({ sku }) => sku);
}

/** Compares an answer with the user's words, to tell whether it should have removed a line. */
class ForgottenTest {
  private readonly requests: readonly LineRequest[];
  /** Changes in quantity, without items that the user asked for in addition to the quote's lines. */
  private readonly steps: readonly Step[];
  private readonly going: readonly Step[];
  private readonly coming: readonly Step[];
  /** New items for which the answer removes no other item. */
  private readonly successors: readonly Step[];
  private readonly replacedCount: (sku: string) => number;

  constructor(
    steps: readonly Step[],
    private readonly removals: readonly Step[],
    private readonly before: readonly QuoteLine[],
    private readonly heard: Heard,
    private readonly items: Items,
  ) {
    this.requests = linesAsked(heard.latest, items);
    this.steps = steps.filter(step => !this.isAdded(step));
    this.going = this.steps.filter(({ by }) => by < 0);
    this.coming = this.steps.filter(({ by }) => by > 0);
    const hasOld = ({ by, sku }: Step) => this.going.some(each => each.by === -by && this.isAlike(each.sku, sku));
    this.successors = this.coming.filter(step => !step.isCounted && !hasOld(step));
    this.replacedCount = replacedCountOf([...this.successors, ...removals], heard, items);
  }

  isForgotten(line: Step): boolean {
    return (
      this.isRecolored(line) ||
      this.keepsOldColor(line) ||
      this.isDropped(line) ||
      (this.isReplaced(line) && !this.isOtherMeant)
    );
  }

  /** Whether the answer adds the item in another color, and so should have removed it. */
  private isRecolored({ by, sku }: Step): boolean {
    const count = this.replacedCount(sku);
    return isPart(sku) ? count === -by : count > 0;
  }

  /** Whether a line is one of few that kept their color, although the user asked for all in another one. */
  private keepsOldColor({ sku }: Step): boolean {
    const { going, heard, items, removals } = this;
    const colorOf = (step: Step) => skuProductLine(step.sku);
    const recolored = going.filter(step =>
      this.steps.some(each => isOtherVersion(each.sku, step.sku) && colorOf(each) !== colorOf(step)),
    );
    const hadColor = (step: Step) => recolored.some(each => colorOf(each) === colorOf(step));
    const piecesOf = (steps: readonly Step[]) => steps.reduce((sum, { by }) => sum - by, 0);
    const left = removals.filter(line => hadColor(line) && !isAccessory(skuCore(line.sku)));
    const areFew = piecesOf(recolored) >= 2 * piecesOf(left);
    const isMeant = ({ text }: LineRequest) =>
      (areFew && WHOLE.test(text)) || (!isPart(sku) && tells(text, sku, items));
    return (
      recolored.some(each => colorOf(each) === skuProductLine(sku)) &&
      linesAsked(heard.spoken, items).some(isMeant) &&
      !staysByWords(sku, heard.spoken, items)
    );
  }

  /** Whether the user clearly asked to remove or replace the line, or some pieces of it. */
  private isDropped({ by, sku }: Step): boolean {
    const { heard, items } = this;
    const options = { counted: this.steps.length === 0, quantity: -by };
    return this.requests.some(
      request =>
        DROPS.test(request.text) &&
        !isAddition(request) &&
        isNamed(sku, oldIn(request, items), items) &&
        !this.going.some(step => isNamed(step.sku, request, items)) &&
        (request.taken.some(count => count < -by) || removalAsked(heard.latest, sku, items, options)),
    );
  }

  /**
   * Whether the answer adds the line's successor, such as a B33 if the user said "the b30 is a 33", and so should have
   * removed the line.
   */
  private isReplaced({ by, sku }: Step): boolean {
    return this.successors.some(
      each =>
        each.by === -by &&
        !isPart(each.sku) &&
        !this.isOnQuote(each.sku) &&
        !this.isOrdered(each.sku) &&
        this.mayReplace(sku, each.sku) &&
        this.isAlike(sku, each.sku),
    );
  }

  private mayReplace(sku: string, other: string): boolean {
    const { latest } = this.heard;
    // If other lines were swapped, so was this one.
    if (this.going.length > 0) return this.successors.length < this.coming.length;
    const isResized = kindOf(sku) === kindOf(other) && !latest.some(text => ADDS.test(text) || PLACE.test(text));
    return isResized || latest.some(text => CORRECTS.test(text));
  }

  /** True for "swap a b30 for a b36", which isn't about the sink base, although it is 36″ wide as well. */
  private get isOtherMeant(): boolean {
    const isExact = ({ code, sizes }: Mention) => code !== "" || sizes.length > 0;
    const isMeant = ({ sku }: Step) =>
      this.requests.some(
        request =>
          verbsOf(request).changes &&
          request.mentions.some(mention => isExact(mention) && isOf(sku, mention, this.items)),
      );
    return this.removals.some(line => isMeant(line) && !this.isReplaced(line));
  }

  private isOnQuote(sku: string): boolean {
    return this.before.some(line => lineLabel(line) === sku || isOtherVersion(lineLabel(line), sku));
  }

  /** Whether the user named a new item by its SKU alone: "b36 by the stove". */
  private isOrdered(sku: string): boolean {
    return this.requests.some(
      request =>
        !verbsOf(request).changes &&
        request.mentions.some(mention => mention.code !== "" && isOf(sku, mention, this.items)),
    );
  }

  private isAdded({ by, sku }: Step): boolean {
    return by > 0 && this.requests.some(request => isAddition(request) && isNamed(sku, request, this.items));
  }

  /** Whether one cabinet may take the place of the other. */
  private isAlike(sku: string, other: string): boolean {
    const { heard, items } = this;
    return CatalogCategory.of(sku) === CatalogCategory.of(other) && isSwap(heard.latest, sku, other, items);
  }
}

/** Names of what goes: the b24s in "a pantry instead of the b24s". */
function oldIn(request: LineRequest, items: Items): Names {
  const [, old] = request.text.split(/ (?:instead|in place) of /);
  return old === undefined ? request : namesIn(old, items);
}

/** Whether a clause asks for new items, which replace nothing. */
function isAddition(request: LineRequest): boolean {
  const { changes, raises } = verbsOf(request);
  const text = `${request.joiner} ${request.text}`;
  return raises || (!changes && (ADDS.test(text) || NEW.test(request.text)));
}

/** True for trim and trays, which are added to cabinets and replace none. */
function isPart(sku: string): boolean {
  return isAccessory(skuCore(sku)) || sku.startsWith("ROLL-OUT");
}
