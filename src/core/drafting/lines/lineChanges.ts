import type { InventoryItem } from "../../catalog/inventoryItem";
import { withSKU } from "../../catalog/itemVersions";
import { isOtherVersion, unassembledSKU } from "../../catalog/sku";
import type { QuoteAssemblyMode } from "../../quote/assemblyMode";
import { lineLabel } from "../../quote/quoteLine";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { theOnly } from "../../values/lists";
import type { AnswerLine } from "../answer/draftAnswer";
import { type DraftChange, type DraftContext, MAX_CHANGES, MAX_QUANTITY, type StartOver } from "../draft";
import { changeOf, keyOf, keyOfChange, type Subject, skuOf, subjectOfItem } from "../draftedChange";
import { inAssembly } from "./assemblyChanges";
import type { LineRules } from "./lineRules";

interface Base {
  readonly context: DraftContext;
  readonly changes: readonly DraftChange[];
  readonly startOver: StartOver | null;
  /** Makes all added cabinets assembled or unassembled. Null keeps the versions that the AI chose. */
  readonly assembly: QuoteAssemblyMode | null;
}

/** Applies the lines of an AI answer to a draft, and collects messages about lines that can't be changed. */
export class LineChanges {
  readonly unknown: string[] = [];
  private readonly changes: Map<string, DraftChange>;
  private readonly said: string[] = [];
  private readonly overflow: string[] = [];
  /** SKUs that the AI can't change, because several lines of the quote have them. */
  private readonly several: string[] = [];

  constructor(private readonly base: Base) {
    this.changes = new Map(base.changes.map(change => [keyOfChange(change), change]));
  }

  /** All changes of the draft. If a cabinet's new color can't be added, the old color isn't removed either. */
  get all(): readonly DraftChange[] {
    const unchanged = [...this.overflow, ...this.several];
    return [...this.changes.values()].filter(({ sku }) => !unchanged.some(other => isOtherVersion(sku, other)));
  }

  /** Messages about lines that couldn't be changed as the AI proposed. */
  get problems(): readonly string[] {
    const { overflow, said } = this;
    return [
      ...said,
      ...(overflow.length > 0 ? [`Left out ${overflow.join(", ")}: a draft holds up to ${MAX_CHANGES} changes.`] : []),
    ];
  }

  /** Applies one line of an AI answer. `rules` check it against the user's words. Null skips these checks. */
  applyLine(answer: AnswerLine, rules: LineRules | null): void {
    const subject = this.subjectOf(answer.sku);
    const earlier = (subject && this.changes.get(keyOf(subject))) ?? null;
    const after = subject && this.quantityAfter(answer, subject, earlier, rules);
    if (after) this.put(this.changed(answer, subject, earlier, after, rules));
  }

  private subjectOf(sku: string): Subject | null {
    const { context } = this.base;
    const lines = context.quote.draft.lines.filter(line => lineLabel(line) === sku);
    const items = withSKU(sku, context.items);
    if (lines.length > 1) {
      this.several.push(sku);
      this.said.push(`Left ${sku} as it is: several of the quote's lines have it. Change them on the quote.`);
    } else if (items.length > 1 && lines.length === 0) {
      this.said.push(`Left out ${sku}: more than one catalog item has this SKU. Add the right one yourself.`);
    } else if (items.length === 0 && lines.length === 0) {
      this.unknown.push(sku);
    } else {
      const item = theOnly(items);
      const version = item && this.versionOf(item);
      return version && version !== item ? subjectOfItem(version, context) : { line: lines[0] ?? null, item };
    }
    return null;
  }

  private versionOf(item: InventoryItem): InventoryItem {
    const { assembly, context } = this.base;
    return (assembly && inAssembly(item, assembly, context)) || item;
  }

  /** New quantity of a line. Null if the AI's quantity is invalid or too large. */
  private quantityAfter(
    { action, quantity }: AnswerLine,
    subject: Subject,
    earlier: DraftChange | null,
    rules: LineRules | null,
  ): Decimal | null {
    const sku = skuOf(subject);
    const now = this.quantityNow(subject, earlier);
    if (quantity === null) return this.refuse(`Left out ${sku}: its quantity isn't a whole number.`);
    const after = action === "set" ? Decimal.fromNumber(quantity) : now.plus(Decimal.fromNumber(quantity));
    if (after.gt(Decimal.of(MAX_QUANTITY))) {
      return this.refuse(
        `Left out ${Format.quantity(after)} × ${sku}: a line gets up to ${MAX_QUANTITY} from a draft.`,
      );
    }
    const held = subject.line ? sku : this.convertedFrom(sku, earlier);
    const isHeld = held !== null && !this.base.startOver && after.isZero() && !now.isZero();
    const left = isHeld && rules ? rules.left(held, now) : after;
    if (left.eq(after)) return after;
    const kept = left.eq(now) ? `${sku}: taking it` : `${left} × ${sku}: taking them`;
    this.said.push(`Kept ${kept} off wasn't asked for.`);
    return left;
  }

  /**
   * SKU of the quote's line whose assembled or unassembled version the draft has instead. Null if the item isn't such a
   * version.
   */
  private convertedFrom(sku: string, earlier: DraftChange | null): string | null {
    const lines = this.base.context.quote.draft.lines.map(lineLabel);
    return lines.find(line => line === earlier?.pair && unassembledSKU(line) === unassembledSKU(sku)) ?? null;
  }

  /** Current quantity of a line, with the draft applied. The AI's answer is based on it. */
  private quantityNow({ line }: Subject, earlier: DraftChange | null): Decimal {
    if (earlier?.included) return earlier.after;
    const isTakenOff = this.base.startOver && !earlier;
    return (isTakenOff ? null : line?.quantity) ?? Decimal.zero;
  }

  private changed(
    answer: AnswerLine,
    subject: Subject,
    earlier: DraftChange | null,
    after: Decimal,
    rules: LineRules | null,
  ): DraftChange {
    // The AI may list an item twice, for two places in the room.
    const before = earlier?.fresh ? earlier : null;
    return changeOf(subject, this.base.context, {
      after,
      price: this.priceOf(answer, subject, earlier, rules),
      assumed: answer.source === "assumed" && before?.assumed !== false,
      reason: [before?.reason ?? "", answer.reason].filter(text => text !== "").join("; "),
      area: before?.area || answer.area || (earlier?.area ?? ""),
      pair: earlier?.included ? earlier.pair : null,
    });
  }

  private priceOf(
    { sku, price, quantity, usualPrice }: AnswerLine,
    subject: Subject,
    earlier: DraftChange | null,
    rules: LineRules | null,
  ): Decimal | null {
    const kept = earlier?.price ?? null;
    if (price && !kept?.eq(price)) {
      const before = kept ?? subject.line?.rate ?? subject.item?.rate ?? null;
      const isSaid =
        rules?.hasPrice(price, sku, { before, quantity: quantity ? Decimal.fromNumber(quantity) : null }) ?? true;
      if (isSaid) return price;
      this.said.push(`Left out a price of ${price} for ${skuOf(subject)}: it wasn't said.`);
      return kept;
    }
    if (!usualPrice) return kept;
    if (rules?.wantsUsualPrice(sku)) return subject.line && subject.item ? subject.item.rate : null;
    this.said.push(`Kept the price of ${skuOf(subject)}: the usual one wasn't asked for.`);
    return kept;
  }

  /**
   * Stores a change in the draft, or deletes it if it has no effect. A draft that replaces the whole quote lists
   * unchanged lines too.
   */
  private put(change: DraftChange): void {
    const key = keyOfChange(change);
    const isKept = this.base.startOver && change.lineID !== null;
    const isNone = change.after.eq(change.before) && !change.price && !isKept;
    if (isNone || !change.pair) this.unpair(change.sku);
    if (isNone) this.changes.delete(key);
    else if (this.changes.has(key) || this.changes.size < MAX_CHANGES) this.changes.set(key, change);
    else this.overflow.push(change.sku);
  }

  /** Ends the pairing of this SKU's change with another change. Paired changes are ticked and unticked together. */
  private unpair(sku: string): void {
    for (const [key, change] of this.changes) {
      if (change.pair === sku) this.changes.set(key, { ...change, pair: null });
    }
  }

  private refuse(sentence: string): null {
    this.said.push(sentence);
    return null;
  }
}
