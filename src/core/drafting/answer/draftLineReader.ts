import { parseJSONObject } from "../../values/json";
import { answerLine } from "./answerReader";
import type { AnswerLine } from "./draftAnswer";

/** Quote line read from an AI answer that is still streaming in. Not checked yet. */
export interface StreamedDraftLine extends Pick<AnswerLine, "action" | "sku" | "area" | "reason" | "source"> {
  readonly quantity: number;
}

/** Depth of the JSON nesting inside the answer's object, and inside its list of lines. */
const [ANSWER, LIST] = [1, 2];

/** Extracts the quote lines from an AI answer while its JSON is still streaming in. */
export class DraftLineReader {
  /** Lines found so far. Each new line creates a new array. */
  lines: readonly StreamedDraftLine[] = [];
  private depth = 0;
  private inString = false;
  private isEscaped = false;
  private inLines = false;
  /** JSON read since the current field or line began. */
  private text = "";

  /** Reads the next piece of JSON and returns the lines that it completes. */
  push(piece: string): readonly StreamedDraftLine[] {
    const known = this.lines.length;
    for (const character of piece) this.read(character);
    return this.lines.slice(known);
  }

  private read(character: string): void {
    this.text += character;
    if (character === '"' && !this.isEscaped) this.inString = !this.inString;
    this.isEscaped = character === "\\" && !this.isEscaped;
    if (this.inString) return;
    if (character === "[" || character === "{") {
      this.depth += 1;
      if (this.depth === LIST) this.inLines = /^[\s,{]*"lines"\s*:\s*\[$/.test(this.text);
      if (this.depth === LIST + 1) this.text = character;
    } else if (character === "]" || character === "}") {
      this.depth -= 1;
      if (this.depth === LIST && this.inLines) this.lines = [...this.lines, ...streamedLine(this.text)];
    } else if (character === "," && this.depth === ANSWER) this.text = "";
  }
}

/** Parses a quote line from its JSON. Returns an empty list if the line is incomplete. */
function streamedLine(text: string): readonly StreamedDraftLine[] {
  const { action, sku, quantity, area, reason, source } = answerLine(parseJSONObject(text));
  return sku === "" || quantity === null ? [] : [{ action, sku, quantity, area, reason, source }];
}
