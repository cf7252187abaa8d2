import { parseJSONObject } from "../../values/json";
import { answerLine } from "./answerReader";
import type { AnswerLine } from "./draftAnswer";

/** One line of a draft, as it is read while the answer streams in. Nothing about it has been checked. */
export interface StreamedDraftLine extends Pick<AnswerLine, "action" | "sku" | "area" | "reason" | "source"> {
  readonly quantity: number;
}

/** How many brackets are open directly in the answer, and in its list of lines. */
const [ANSWER, LIST] = [1, 2];

/** Finds the lines of an answer while it is written. */
export class DraftLineReader {
  /** Those so far. Each new one makes a new list. */
  lines: readonly StreamedDraftLine[] = [];
  private depth = 0;
  private inString = false;
  private isEscaped = false;
  private inLines = false;
  /** What is written of the answer's last member, or of its last line. */
  private text = "";

  /** Gives the lines that end in this piece. */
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

/** None for what is no line. */
function streamedLine(text: string): readonly StreamedDraftLine[] {
  const { action, sku, quantity, area, reason, source } = answerLine(parseJSONObject(text));
  return sku === "" || quantity === null ? [] : [{ action, sku, quantity, area, reason, source }];
}
