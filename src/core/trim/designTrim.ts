import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { characterCount, prefixCharacters, trim } from "../values/text";
import { fieldText } from "../zoho/fields";
import { TRIM_WASTE_PERCENT } from "./stockPlan";
import { isTrimRole, type TrimRole, trimRoleOf } from "./trimRole";

const MOST = { lines: 200, sticks: 10_000, cuts: 2_000, notes: 20 };
const MOST_INCHES = { stick: 3_000, installed: 1_000_000 };
const MOST_CHARACTERS = { designName: 150, sku: 200, name: 300, note: 500 };

/** Trim that the service has calculated from the floor plan of a design in the cloud. */
export interface DesignTrim {
  readonly designID: string;
  readonly designName: string;
  readonly wastePercent: number;
  readonly lines: readonly DesignTrimLine[];
  /** Warnings to the user, such as a crown molding that won't fit under the ceiling. */
  readonly notes: readonly string[];
}

/** Trim item that a design needs. Lengths are in inches. */
export interface DesignTrimLine {
  readonly role: TrimRole;
  /** SKU of a trim item that matches `role`. */
  readonly sku: string;
  readonly name: string;
  readonly stockLength: number;
  readonly installedLength: number;
  readonly cuts: readonly number[];
  /** Number of whole sticks of trim to buy. */
  readonly quantity: number;
}

/**
 * Reads the service's response. Null if it is about another design, or if a line can't be read. Unknown kinds of trim
 * are skipped.
 */
export function decodeDesignTrim(json: JSONObject, designID: string): DesignTrim | null {
  const design = objectValue(json.design);
  const rows = objectArray(json.lines);
  if (!design || JSONValue.string(design.id) !== designID || !rows || rows.length > MOST.lines) return null;
  const lines = rows.flatMap(row => (isTrimRole(row.role) ? [designLine(row.role, row)] : []));
  if (!lines.every(line => line !== null)) return null;
  return {
    designID,
    designName: prefixCharacters(fieldText(design.name), MOST_CHARACTERS.designName),
    wastePercent: upTo(100, json.wastePercent) ?? TRIM_WASTE_PERCENT,
    lines,
    notes: Array.isArray(json.notes) ? notes(json.notes) : [],
  };
}

function designLine(role: TrimRole, row: JSONObject): DesignTrimLine | null {
  const sku = fieldText(row.sku);
  const stockLength = upTo(MOST_INCHES.stick, row.stockLength);
  const installedLength = upTo(MOST_INCHES.installed, row.installedLength);
  const quantity = upTo(MOST.sticks, row.quantity);
  const cuts = row.cuts ?? [];
  if (characterCount(sku) > MOST_CHARACTERS.sku || trimRoleOf(sku) !== role || !Array.isArray(cuts)) return null;
  if (!stockLength || installedLength === null || quantity === null || !Number.isInteger(quantity)) return null;
  return {
    role,
    sku,
    name: prefixCharacters(fieldText(row.name), MOST_CHARACTERS.name),
    stockLength,
    installedLength,
    cuts: cuts.slice(0, MOST.cuts).flatMap(cut => upTo(MOST_INCHES.stick, cut) ?? []),
    quantity,
  };
}

function notes(entries: readonly unknown[]): readonly string[] {
  return entries
    .flatMap(entry => (typeof entry === "string" && trim(entry)) || [])
    .slice(0, MOST.notes)
    .map(note => prefixCharacters(note, MOST_CHARACTERS.note));
}

function upTo(most: number, value: unknown): number | null {
  const number = JSONValue.number(value)?.doubleValue() ?? null;
  return number !== null && number >= 0 && number <= most ? number : null;
}
