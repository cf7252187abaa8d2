export const MAX_COEFFICIENT = 2n ** 128n - 1n;
export const MAX_EXPONENT = 127;
export const MIN_EXPONENT = -128;
export const TEN = 10n;

/** "down" rounds toward zero, "plain" rounds halves away from zero. By default, halves are rounded to the even neighbor. */
export type Rounding = "down" | "plain";

const LARGEST = MAX_COEFFICIENT * TEN ** BigInt(MAX_EXPONENT);
const POWERS = Array.from({ length: 64 }, (_, exponent) => TEN ** BigInt(exponent));
/** Trailing zeros are removed 16 at a time, then one at a time, because a division may leave dozens of them. */
const ZEROS = [16, 1];
const NUMBER = /^([+-]?)(\d*)(?:\.(\d*))?(?:[eE]([+-]?\d+))?$/;
/** Longer texts are rejected, because parsing them could take seconds. No valid value needs more than half of this. */
const LONGEST_TEXT = 400;

export function pow10(exponent: number): bigint {
  return POWERS[exponent] ?? TEN ** BigInt(exponent);
}

export function abs(value: bigint): bigint {
  return value < 0n ? -value : value;
}

export function digits(value: bigint): number {
  return abs(value).toString().length;
}

export function divideRounded(numerator: bigint, denominator: bigint, mode?: Rounding): bigint {
  const quotient = numerator / denominator;
  const remainder = numerator % denominator;
  if (remainder === 0n || mode === "down") return quotient;
  const beyondHalf = 2n * abs(remainder) - abs(denominator);
  if (beyondHalf < 0n || (beyondHalf === 0n && mode !== "plain" && quotient % 2n === 0n)) return quotient;
  return numerator * denominator < 0n ? quotient - 1n : quotient + 1n;
}

/** Exact decimal number. Trailing zeros are removed, so that equal values have equal fields and equal texts. */
export class Decimal {
  static readonly zero = new Decimal(0n, 0);
  static readonly one = new Decimal(1n, 0);
  static readonly hundred = new Decimal(100n, 0);

  private constructor(
    private readonly coefficient: bigint,
    /** Number of decimal places. */
    readonly places: number,
  ) {}

  /** Null if the text isn't a number, or has too many digits to be stored exactly. */
  static parse(text: string): Decimal | null {
    const match = text.length <= LONGEST_TEXT ? NUMBER.exec(text) : null;
    if (!match) return null;
    const [, sign = "", whole = "", fraction = "", exponent = "0"] = match;
    if (whole === "" && fraction === "") return null;
    const integer = BigInt(sign + whole + fraction);
    if (integer === 0n) return Decimal.zero;
    const power = Number(exponent) - fraction.length;
    if (Math.abs(power) > 2 * LONGEST_TEXT) return null;
    const places = Math.max(-power, 0);
    const coefficient = integer * pow10(power + places);
    const value = Decimal.fitting(coefficient, places);
    return value.scaled(places) === coefficient && abs(value.coefficient) <= LARGEST ? value : null;
  }

  static of(integer: number | bigint): Decimal {
    return Decimal.fitting(BigInt(integer), 0);
  }

  /** Converts the number by its text form, so that 2.3 becomes exactly 2.3. */
  static fromNumber(value: number): Decimal {
    return dec(String(value));
  }

  static sum(values: Iterable<Decimal>): Decimal {
    let sum = Decimal.zero;
    for (const value of values) sum = sum.plus(value);
    return sum;
  }

  /** Removes trailing zeros, and rounds if there are too many digits to store. */
  private static fitting(coefficient: bigint, places: number): Decimal {
    for (const zeros of ZEROS) {
      while (places >= zeros && coefficient % pow10(zeros) === 0n) {
        coefficient /= pow10(zeros);
        places -= zeros;
      }
    }
    if (places <= -MIN_EXPONENT && abs(coefficient) <= MAX_COEFFICIENT) return new Decimal(coefficient, places);
    let excess = Math.max(digits(coefficient) - digits(MAX_COEFFICIENT), 0);
    if (abs(coefficient) > MAX_COEFFICIENT * pow10(excess)) excess += 1;
    excess = Math.max(excess, places + MIN_EXPONENT);
    const rounded = divideRounded(coefficient, pow10(excess));
    if (excess <= places) return Decimal.fitting(rounded, places - excess);
    return new Decimal(rounded * pow10(excess - places), 0);
  }

  plus(other: Decimal): Decimal {
    const places = Math.max(this.places, other.places);
    return Decimal.fitting(this.scaled(places) + other.scaled(places), places);
  }

  minus(other: Decimal): Decimal {
    const places = Math.max(this.places, other.places);
    return Decimal.fitting(this.scaled(places) - other.scaled(places), places);
  }

  times(other: Decimal): Decimal {
    return Decimal.fitting(this.coefficient * other.coefficient, this.places + other.places);
  }

  /** Exact if possible, otherwise rounded to 38 or 39 digits. */
  dividedBy(other: Decimal): Decimal {
    const shift = Math.max(39 + digits(other.coefficient) - digits(this.coefficient), other.places - this.places, 0);
    const quotient = divideRounded(this.coefficient * pow10(shift), other.coefficient);
    return Decimal.fitting(quotient, this.places + shift - other.places);
  }

  rounded(places: number, mode?: Rounding): Decimal {
    if (this.places <= places) return this;
    return Decimal.fitting(divideRounded(this.coefficient, pow10(this.places - places), mode), places);
  }

  abs(): Decimal {
    return this.coefficient < 0n ? new Decimal(-this.coefficient, this.places) : this;
  }

  isZero(): boolean {
    return this.coefficient === 0n;
  }

  isNegative(): boolean {
    return this.coefficient < 0n;
  }

  compare(other: Decimal): number {
    const places = Math.max(this.places, other.places);
    const left = this.scaled(places);
    const right = other.scaled(places);
    return left < right ? -1 : left > right ? 1 : 0;
  }

  eq(other: Decimal): boolean {
    return this.coefficient === other.coefficient && this.places === other.places;
  }

  gt(other: Decimal): boolean {
    return this.compare(other) > 0;
  }

  gte(other: Decimal): boolean {
    return this.compare(other) >= 0;
  }

  lt(other: Decimal): boolean {
    return this.compare(other) < 0;
  }

  lte(other: Decimal): boolean {
    return this.compare(other) <= 0;
  }

  /** Cuts off the decimal places. */
  intValue(): number {
    return Number(this.coefficient / pow10(this.places));
  }

  doubleValue(): number {
    return Number(this.toString());
  }

  toString(): string {
    if (this.places === 0) return this.coefficient.toString();
    const sign = this.coefficient < 0n ? "-" : "";
    const text = String(abs(this.coefficient)).padStart(this.places + 1, "0");
    return `${sign}${text.slice(0, -this.places)}.${text.slice(-this.places)}`;
  }

  /** Format in saved files. `reviveDecimals` reads it. */
  toJSON(): { readonly $decimal: string } {
    return { $decimal: this.toString() };
  }

  private scaled(places: number): bigint {
    return places === this.places ? this.coefficient : this.coefficient * pow10(places - this.places);
  }
}

/** Creates a `Decimal` from text that is known to be a number. Throws if it isn't. */
export function dec(text: string): Decimal {
  const value = Decimal.parse(text);
  if (!value) throw new RangeError(`Invalid decimal ${text}`);
  return value;
}

/** Reviver for `JSON.parse` that restores `Decimal` values. */
export function reviveDecimals(_key: string, value: unknown): unknown {
  if (typeof value !== "object" || value === null || !("$decimal" in value)) return value;
  if (typeof value.$decimal !== "string" || Object.keys(value).length !== 1) return value;
  return Decimal.parse(value.$decimal) ?? value;
}
