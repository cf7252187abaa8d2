import { type PdfDictionary, PdfReference, type PdfValue, unreadable } from "./pdfValue";

const SPACE = 1;
const SIGN = 2;
/** Marks the bytes that end a word: white space and delimiters. */
const ENDS = new Uint8Array(256);
for (const space of "\0\t\n\f\r ") ENDS[space.charCodeAt(0)] = SPACE;
for (const sign of "()<>[]{}/%") ENDS[sign.charCodeAt(0)] = SIGN;

const [LINE_FEED, RETURN, PERCENT, OPENING, CLOSING, BACKSLASH] = [0x0a, 0x0d, 0x25, 0x28, 0x29, 0x5c];
const DEEPEST = 200;
/**
 * Maximum number of times that the whole file may be read. A valid file is read about three times: to find, check and
 * copy its objects.
 */
const MOST_READINGS = 10;
/** Maximum number of arguments that one call of `String.fromCharCode` accepts safely. */
const MOST_CHARACTERS = 8192;

/** Parses values from a PDF's bytes. Throws a message for the user if they are unreadable. */
export class PdfLexer {
  at = 0;
  private start = 0;
  private passed = 0;

  constructor(readonly data: Uint8Array) {}

  /**
   * Continues reading at another offset. Throws if too many bytes were read in total, since a damaged file could keep
   * the parser busy forever.
   */
  goTo(at: number): void {
    this.passed += this.at - this.start;
    if (this.passed > MOST_READINGS * this.data.length) throw unreadable();
    this.at = at;
    this.start = at;
  }

  /**
   * Parses the value at this position. If it is unreadable, returns the text "null", which means a missing value in a
   * PDF.
   */
  valueAt(at: number): PdfValue {
    try {
      this.goTo(at);
      return this.value();
    } catch {
      return "null";
    }
  }

  value(depth = 0): PdfValue {
    if (depth > DEEPEST) throw unreadable();
    if (this.takes("/")) return this.name();
    if (this.takes("<<")) return this.dictionary(depth);
    if (this.takes("[")) return this.list(depth);
    if (this.takes("(")) return this.literalString();
    if (this.takes("<")) return this.hexadecimalString();
    return this.word();
  }

  wholeNumber(): number {
    this.skipSpace();
    const start = this.at;
    let number = 0;
    for (let digit = digitOf(this.data[start]); digit >= 0; digit = digitOf(this.data[this.at])) {
      number = number * 10 + digit;
      this.at += 1;
    }
    if (this.at === start) throw unreadable();
    return number;
  }

  /** If the text comes next, skips it and returns true. */
  takes(text: string): boolean {
    this.skipSpace();
    if (!this.has(text, this.at)) return false;
    this.at += text.length;
    return true;
  }

  /** Returns the data of a stream. Searches for "endstream" if `length` is null or wrong. */
  streamData(length: number | null): Uint8Array {
    if (this.data[this.at] === RETURN) this.at += 1;
    if (this.data[this.at] === LINE_FEED) this.at += 1;
    const start = this.at;
    if (length !== null) {
      this.at = start + length;
      if (this.takes("endstream")) return this.data.subarray(start, start + length);
    }
    let end = this.find("endstream", start);
    this.at = end < 0 ? this.data.length : end;
    if (end < 0) throw unreadable();
    if (end > start && this.data[end - 1] === LINE_FEED) end -= 1;
    if (end > start && this.data[end - 1] === RETURN) end -= 1;
    return this.data.subarray(start, end);
  }

  /** Returns the offset of the text, or a negative number if the text isn't found. */
  find(text: string, from: number): number {
    const first = text.charCodeAt(0);
    let at = this.data.indexOf(first, from);
    while (at >= 0 && !this.has(text, at)) at = this.data.indexOf(first, at + 1);
    return at;
  }

  findLast(text: string, before = this.data.length): number {
    const first = text.charCodeAt(0);
    let at = before;
    do at = at > 0 ? this.data.lastIndexOf(first, at - 1) : -1;
    while (at >= 0 && !this.has(text, at));
    return at;
  }

  endsWordAt(at: number): boolean {
    return ENDS[this.data[at] ?? 0] !== 0;
  }

  private has(text: string, at: number): boolean {
    for (let place = 0; place < text.length; place += 1) {
      if (this.data[at + place] !== text.charCodeAt(place)) return false;
    }
    return true;
  }

  /** Comments count as white space. */
  private skipSpace(): void {
    for (;;) {
      const byte = this.data[this.at];
      if (byte === PERCENT) this.skipLine();
      else if (byte === undefined || ENDS[byte] !== SPACE) return;
      else this.at += 1;
    }
  }

  private skipLine(): void {
    while (this.at < this.data.length && this.data[this.at] !== RETURN && this.data[this.at] !== LINE_FEED) {
      this.at += 1;
    }
  }

  private skipWord(): void {
    while (!this.endsWordAt(this.at)) this.at += 1;
  }

  private skipDigits(): boolean {
    const start = this.at;
    while (digitOf(this.data[this.at]) >= 0) this.at += 1;
    return this.at > start;
  }

  private textFrom(start: number): string {
    return textOf(this.data.subarray(start, this.at));
  }

  /** Reads a name and decodes its escaped letters, so that equal names are equal strings: "/P#61ge" becomes "/Page". */
  private name(): string {
    const start = this.at - 1;
    this.skipWord();
    const name = this.textFrom(start);
    return /^[!"$-~]*$/.test(name) ? name : rewrittenName(name);
  }

  private dictionary(depth: number): PdfDictionary {
    const entries: PdfDictionary = new Map();
    while (!this.takes(">>")) {
      if (!this.takes("/")) throw unreadable();
      entries.set(this.name(), this.value(depth + 1));
    }
    return entries;
  }

  private list(depth: number): PdfValue[] {
    const items: PdfValue[] = [];
    while (!this.takes("]")) items.push(this.value(depth + 1));
    return items;
  }

  private literalString(): string {
    const start = this.at - 1;
    for (let open = 1; open > 0; this.at += 1) {
      const byte = this.data[this.at];
      if (byte === undefined) throw unreadable();
      if (byte === BACKSLASH) this.at += 1;
      else if (byte === OPENING) open += 1;
      else if (byte === CLOSING) open -= 1;
    }
    return this.textFrom(start);
  }

  private hexadecimalString(): string {
    const start = this.at - 1;
    const end = this.find(">", this.at);
    this.at = end < 0 ? this.data.length : end + 1;
    if (end < 0) throw unreadable();
    return this.textFrom(start);
  }

  /** Reads a number, a reference, "true", "false" or "null". */
  private word(): PdfValue {
    const start = this.at;
    const isWhole = this.skipDigits() && this.endsWordAt(this.at);
    this.skipWord();
    const text = this.textFrom(start);
    if (isWhole && this.takesRestOfReference()) return new PdfReference(Number(text));
    if (/^([-+.\d]|(true|false|null)$)/.test(text)) return text;
    throw unreadable();
  }

  private takesRestOfReference(): boolean {
    const start = this.at;
    this.skipSpace();
    if (this.skipDigits() && this.takes("R")) return true;
    this.at = start;
    return false;
  }
}

/** Returns a string with one character for each byte. */
export function textOf(bytes: Uint8Array): string {
  let text = "";
  for (let at = 0; at < bytes.length; at += MOST_CHARACTERS) {
    text += Reflect.apply(String.fromCharCode, null, bytes.subarray(at, at + MOST_CHARACTERS));
  }
  return text;
}

/** Returns a negative number if the byte is no digit. */
function digitOf(byte = 0): number {
  return byte <= 0x39 ? byte - 0x30 : -1;
}

function rewrittenName(name: string): string {
  const plain = name.slice(1).replace(/#([\da-f]{2})/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)));
  return `/${plain.replace(/[^!-~]|[#()<>[\]{}/%]/g, sign => `#${sign.charCodeAt(0).toString(16).padStart(2, "0")}`)}`;
}
