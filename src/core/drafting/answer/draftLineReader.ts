import { jsonNumberValue, parseJSONObject } from "../../values/json";
import { written } from "./answerReader";

/** One line of a draft, as it is read while the answer streams in. Nothing about it has been checked. */
export interface StreamedDraftLine {
  readonly action: "add" | "set";
  readonly sku: string;
  readonly quantity: number;
  readonly area: string;
  readonly reason: string;
  readonly source: "said" | "assumed";
}

/** How many brackets are open directly in the answer, and in its list of lines. */
const [ANSWER, LIST] = [1, 2];

/** Finds the lines of an answer while it is written. Of the text it keeps only what it still needs. */
export class DraftLineReader {
  /** Those so far. Each new one makes a new list. */
  lines: readonly StreamedDraftLine[] = [];
  private depth = 0;
  private inString = false;
  private isEscaped = false;
  /** The last string directly in the answer: a name, or a value. */
  private string = "";
  /** The name whose value is being written. */
  private name = "";
  private inLines = false;
  /** The line that has begun, as far as it is written. */
  private line: string | null = null;

  /** Gives the lines that end in this piece. */
  push(piece: string): readonly StreamedDraftLine[] {
    const known = this.lines.length;
    for (const character of piece) {
      if (this.line !== null) this.line += character;
      if (this.inString) this.readString(character);
      else this.read(character);
    }
    return this.lines.slice(known);
  }

  private readString(character: string): void {
    if (character === '"' && !this.isEscaped) {
      this.inString = false;
      return;
    }
    this.isEscaped = character === "\\" && !this.isEscaped;
    if (this.depth === ANSWER) this.string += character;
  }

  private read(character: string): void {
    const inAnswer = this.depth === ANSWER;
    switch (character) {
      case '"':
        this.inString = true;
        if (inAnswer) this.string = "";
        break;
      case ":":
        if (inAnswer) this.name = this.string;
        break;
      case ",":
        if (inAnswer) this.name = "";
        break;
      case "[":
        if (inAnswer) this.inLines = this.name === "lines";
        this.depth += 1;
        break;
      case "{":
        if (this.inLines && this.depth === LIST) this.line = character;
        this.depth += 1;
        break;
      case "]":
      case "}":
        this.close();
    }
  }

  private close(): void {
    this.depth = Math.max(0, this.depth - 1);
    if (this.depth < LIST) this.inLines = false;
    if (this.depth > LIST || this.line === null) return;
    const line = streamedLine(this.line);
    this.line = null;
    if (line) this.lines = [...this.lines, line];
  }
}

/** Null for what is no line. */
function streamedLine(text: string): StreamedDraftLine | null {
  const { action, sku, quantity, area, reason, source } = parseJSONObject(text);
  const count = jsonNumberValue(quantity);
  if (action !== "add" && action !== "set") return null;
  if (written(sku) === "" || count === null || !Number.isInteger(count) || count < 0) return null;
  return {
    action,
    sku: written(sku),
    quantity: count,
    area: written(area),
    reason: written(reason),
    source: source === "assumed" ? source : "said",
  };
}
