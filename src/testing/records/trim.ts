import { type Addition, lineFromItem, type QuoteLine } from "../../core/quote/quoteLine";
import type { DesignTrim, DesignTrimLine } from "../../core/trim/designTrim";
import { type TrimRole, trimRoleOf } from "../../core/trim/trimRole";
import { dec } from "../../core/values/decimal";
import { cabinet } from "./cabinets";

/** Reads a text such as "B24_WS" or "2 × B24_WS". */
export function addition(text: string): Addition {
  const [sku = "", quantity = "1"] = text.split(" × ").reverse();
  return { item: cabinet(sku), quantity: dec(quantity) };
}

/** Quote lines from texts such as "2 × B24_WS". The ID of a line is its SKU. */
export function cabinetLines(...texts: readonly string[]): readonly QuoteLine[] {
  return texts.map(addition).map(({ item, quantity }) => lineFromItem(item, null, quantity));
}

/** Texts such as "2 × B24_WS". */
export function lineTexts(lines: readonly QuoteLine[]): readonly string[] {
  return lines.map(({ quantity, sku }) => `${quantity} × ${sku}`);
}

export function designLine(sku: string, quantity: number, cuts: readonly number[] = [90]): DesignTrimLine {
  const installedLength = cuts.reduce((sum, cut) => sum + cut, 0);
  return { role: trimRoleOf(sku) as TrimRole, sku, name: sku, stockLength: 96, installedLength, cuts, quantity };
}

export function designTrim(lines: readonly DesignTrimLine[], changes: Partial<DesignTrim> = {}): DesignTrim {
  return { designID: "k7Qe2", designName: "Smith kitchen", wastePercent: 10, lines, notes: [], ...changes };
}
