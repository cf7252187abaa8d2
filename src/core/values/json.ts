import { Decimal, dec } from "./decimal";
import { trim } from "./text";

/** Plain object, as opposed to an array, a `JSONNumber` or a `Decimal`. */
export type JSONObject = { readonly [name: string]: unknown };

/** Number from a JSON text, stored as it was written so that no digits are lost. */
export class JSONNumber {
  constructor(readonly text: string) {}

  /** "1.10" becomes "1.1". Long integers keep all their digits. */
  get stringValue(): string {
    if (!/[.eE]/.test(this.text)) return this.text === "-0" ? "0" : this.text;
    const exact = Decimal.parse(this.text);
    if (!exact) return this.text;
    const [, whole = "", fraction = ""] = /^-?(?:0|(\d+))(?:\.(\d+))?/.exec(this.text) ?? [];
    return whole.length + fraction.length > 15 ? exact.toString() : formatDouble(this.doubleValue);
  }

  get doubleValue(): number {
    return Number(this.text);
  }
}

/**
 * Formats a number with at most 16 significant digits. Very small and very large numbers get an exponent, such as
 * "1e-05".
 */
export function formatDouble(value: number): string {
  // Prefers 15 digits if they denote the same double: 9.95 instead of 9.949999999999999.
  const isShort = Number(value.toPrecision(15)) === value;
  const text = value.toExponential(isShort ? 14 : 15);
  const [mantissa = "", exponent = ""] = text.split("e");
  const power = Number(exponent);
  if (power >= -4 && power < 16) return dec(text).toString();
  return `${dec(mantissa)}e${exponent.charAt(0)}${exponent.slice(1).padStart(2, "0")}`;
}

const QUOTE = 0x22;
const BACKSLASH = 0x5c;
const SPACE = 0x20;
const MAX_DEPTH = 1000;
/** Attributes for a member named `__proto__`. Assigning to that name would change the object's prototype instead. */
const OWN_MEMBER = { writable: true, enumerable: true, configurable: true };
const NUMBER = /-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?/y;

/** Parses strict JSON, but keeps each number as it was written. Throws if the text is invalid. */
export class Parser {
  private position = 0;

  constructor(private readonly text: string) {}

  parse(): unknown {
    const value = this.value(0);
    if (this.next() !== "") throw this.failure();
    return value;
  }

  private value(depth: number): unknown {
    if (depth > MAX_DEPTH) throw this.failure();
    switch (this.next()) {
      case '"':
        return owned(this.string());
      case "{":
        return this.object(depth);
      case "[":
        return this.array(depth);
      case "t":
        return this.word("true", true);
      case "f":
        return this.word("false", false);
      case "n":
        return this.word("null", null);
      default:
        return this.number();
    }
  }

  private object(depth: number): JSONObject {
    const object: Record<string, unknown> = {};
    this.take("{");
    if (this.takes("}")) return object;
    do {
      if (this.next() !== '"') throw this.failure();
      const name = this.string();
      this.take(":");
      const value = this.value(depth + 1);
      if (name === "__proto__") Object.defineProperty(object, name, { value, ...OWN_MEMBER });
      else object[name] = value;
    } while (this.takes(","));
    this.take("}");
    return object;
  }

  private array(depth: number): readonly unknown[] {
    const array: unknown[] = [];
    this.take("[");
    if (this.takes("]")) return array;
    do array.push(this.value(depth + 1));
    while (this.takes(","));
    this.take("]");
    return array;
  }

  private string(): string {
    const start = this.position;
    let isEscaped = false;
    for (let end = start + 1; ; end += 1) {
      const code = this.text.charCodeAt(end);
      if (code === QUOTE) {
        this.position = end + 1;
        return isEscaped ? JSON.parse(this.text.slice(start, end + 1)) : this.text.slice(start + 1, end);
      }
      if (code === BACKSLASH) {
        isEscaped = true;
        end += 1;
      } else if (!(code >= SPACE)) throw this.failure(); // Control character, or NaN at the end of the text.
    }
  }

  private number(): JSONNumber {
    NUMBER.lastIndex = this.position;
    if (!NUMBER.test(this.text)) throw this.failure();
    const start = this.position;
    this.position = NUMBER.lastIndex;
    return new JSONNumber(owned(this.text.slice(start, this.position)));
  }

  private word<Value>(word: string, value: Value): Value {
    if (!this.text.startsWith(word, this.position)) throw this.failure();
    this.position += word.length;
    return value;
  }

  private next(): string {
    for (;;) {
      const character = this.text.charAt(this.position);
      if (character !== " " && character !== "\n" && character !== "\r" && character !== "\t") return character;
      this.position += 1;
    }
  }

  private takes(character: string): boolean {
    if (this.next() !== character) return false;
    this.position += 1;
    return true;
  }

  private take(character: string): void {
    if (!this.takes(character)) throw this.failure();
  }

  private failure(): SyntaxError {
    return new SyntaxError(`Invalid JSON at position ${this.position}`);
  }
}

/** Copies the text. A slice of 13 or more characters would keep the whole original text in memory. */
function owned(text: string): string {
  return text.length < 13 ? text : ` ${text}`.slice(1);
}

export function parseJSON(text: string): unknown {
  return new Parser(text).parse();
}

/** Returns an empty object if the text is empty or isn't a JSON object. */
export function parseJSONObject(text: string): JSONObject {
  try {
    return objectValue(parseJSON(text)) ?? {};
  } catch {
    return {};
  }
}

/** Omits undefined members. Throws if a value has no JSON form, such as a set. */
export function stringifyJSON(value: unknown): string {
  if (value === null || value === undefined) return "null";
  if (value instanceof Decimal) return value.toString();
  if (value instanceof JSONNumber) return value.text;
  if (typeof value === "number" && !Number.isFinite(value)) throw new TypeError("Invalid JSON number");
  if (typeof value === "number" || typeof value === "boolean") return String(value);
  if (typeof value === "string") return JSON.stringify(value);
  if (Array.isArray(value)) return `[${Array.from(value, stringifyJSON).join(",")}]`;
  if (!isObject(value)) throw new TypeError("Invalid JSON value");
  const members = Object.entries(value).filter(([, member]) => member !== undefined);
  return `{${members.map(([name, member]) => `${JSON.stringify(name)}:${stringifyJSON(member)}`).join(",")}}`;
}

export function isObject(value: unknown): value is JSONObject {
  if (typeof value !== "object" || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

export function objectValue(value: unknown): JSONObject | null {
  return isObject(value) ? value : null;
}

/** Returns the value as an array of objects. Null if it is anything else. */
export function objectArray(value: unknown): readonly JSONObject[] | null {
  return Array.isArray(value) && value.every(isObject) ? value : null;
}

/** Converts a `JSONNumber` to a number. Null if the value is of another type, or too large. */
export function jsonNumberValue(value: unknown): number | null {
  return value instanceof JSONNumber && Number.isFinite(value.doubleValue) ? value.doubleValue : null;
}

/** Reads values from responses, which may contain numbers as text and text as numbers. Returns null for unusable values. */
export const JSONValue = {
  string(value: unknown): string | null {
    if (typeof value === "string") return value;
    if (value instanceof JSONNumber) return value.stringValue;
    if (value instanceof Decimal) return value.toString();
    if (typeof value !== "number" || !Number.isFinite(value)) return null;
    return Number.isInteger(value) ? BigInt(value).toString() : formatDouble(value);
  },

  number(value: unknown): Decimal | null {
    if (value instanceof Decimal) return value;
    const text = trim((value instanceof JSONNumber ? value.text : JSONValue.string(value)) ?? "");
    return text.startsWith("+") ? null : Decimal.parse(text);
  },

  bool(value: unknown): boolean | null {
    if (typeof value === "boolean") return value;
    const text = typeof value === "string" ? value.toLowerCase() : "";
    return text === "true" ? true : text === "false" ? false : null;
  },
};
