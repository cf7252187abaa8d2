import { Decimal } from "../values/decimal";
import { type JSONObject, JSONValue } from "../values/json";
import { trim } from "../values/text";

/** Thrown for an invalid argument, or a quote that can't be totalled. The message is for the assistant. */
export class ToolError extends Error {
  override name = "ToolError";
}

interface Bounds {
  readonly above?: number;
  readonly least?: number;
  readonly most?: number;
}

/** Reads the arguments of a tool call. Null if an argument is missing. Throws a `ToolError` if its type is wrong. */
export const ToolArgument = {
  text(given: JSONObject, name: string): string | null {
    const value = given[name] ?? null;
    if (value !== null && typeof value !== "string") throw new ToolError(`${name} must be text.`);
    return value;
  },

  requiredText(given: JSONObject, name: string): string {
    return required(ToolArgument.text(given, name), name);
  },

  /** Trimmed text. Blank text counts as missing. */
  requiredWords(given: JSONObject, name: string): string {
    return required(trim(ToolArgument.requiredText(given, name)) || null, name);
  },

  flag(given: JSONObject, name: string): boolean | null {
    const value = given[name] ?? null;
    if (value !== null && typeof value !== "boolean") throw new ToolError(`${name} must be true or false.`);
    return value;
  },

  number(value: unknown, name: string, { above, least, most }: Bounds): Decimal | null {
    if (value === undefined || value === null) return null;
    const number = JSONValue.number(value);
    if (!number) throw new ToolError(`${name} must be a number.`);
    if (above !== undefined && number.lte(Decimal.of(above)))
      throw new ToolError(`${name} must be more than ${above}.`);
    if (least !== undefined && number.lt(Decimal.of(least))) throw new ToolError(`${name} must be at least ${least}.`);
    if (most !== undefined && number.gt(Decimal.of(most))) throw new ToolError(`${name} must be at most ${most}.`);
    return number;
  },

  requiredNumber(value: unknown, name: string, bounds: Bounds): Decimal {
    return required(ToolArgument.number(value, name, bounds), name);
  },
};

function required<Value>(value: Value | null, name: string): Value {
  if (value === null) throw new ToolError(`${name} is required.`);
  return value;
}
