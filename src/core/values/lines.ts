import { forEachInSteps, type Steps } from "../http/steps";

const JOINED = 1_000;

/**
 * Searches many short texts fast by joining them, because one long text is searched faster. Blocks of more than 1,000
 * lines would take too long to build.
 */
export class Lines {
  private constructor(private readonly blocks: readonly Block[]) {}

  static *building<Entry>(entries: readonly Entry[], line: (entry: Entry) => string): Steps<Lines> {
    const blocks: Block[] = [];
    let lines: string[] = [];
    yield* forEachInSteps(entries, entry => {
      if (lines.push(line(entry)) < JOINED) return;
      blocks.push(new Block(lines));
      lines = [];
    });
    return new Lines([...blocks, new Block(lines)]);
  }

  /** Indexes of the first `limit` lines that contain all `parts`. */
  linesContaining(parts: readonly string[], limit: number): readonly number[] {
    const places: number[] = [];
    for (let number = 0; number < this.blocks.length && places.length < limit; number += 1) {
      this.blocks[number]?.addHaving(parts, limit, number * JOINED, places);
    }
    return places;
  }

  has(place: number, parts: readonly string[]): boolean {
    return this.blocks[Math.floor(place / JOINED)]?.has(place % JOINED, parts) ?? false;
  }
}

/** Hash of the character at `place` and the two before it. `before` is the hash at the previous place. */
function nextThree(before: number, text: string, place: number): number {
  return ((before << 5) ^ text.charCodeAt(place)) & 0x7fff;
}

class Block {
  private readonly text: string;
  /** Bit set of all three-character sequences in the block. Shows quickly that a block can't contain a search text. */
  private readonly threes = new Uint8Array(0x1000);
  /** Positions of the line breaks: one before each line, and one after the last line. */
  private readonly breaks: Uint32Array;

  constructor(lines: readonly string[]) {
    this.text = ["", ...lines, ""].join("\n");
    this.breaks = new Uint32Array(lines.length + 1);
    for (const [line, { length }] of lines.entries()) this.breaks[line + 1] = (this.breaks[line] ?? 0) + length + 1;
    const { text, threes } = this;
    for (let place = 0, three = 0; place < text.length; place += 1) {
      three = nextThree(three, text, place);
      threes[three >> 3] = (threes[three >> 3] ?? 0) | (1 << (three & 7));
    }
  }

  addHaving(parts: readonly string[], limit: number, first: number, places: number[]): void {
    if (!parts.every(part => this.mayHave(part))) return;
    const count = this.breaks.length - 1;
    for (let line = this.next(parts, 0); line < count && places.length < limit; line = this.next(parts, line + 1)) {
      places.push(first + line);
    }
  }

  has(line: number, parts: readonly string[]): boolean {
    const text = this.text.slice(this.breaks[line], this.breaks[line + 1]);
    return parts.every(part => text.includes(part));
  }

  private mayHave(part: string): boolean {
    let three = 0;
    for (let place = 0; place < part.length; place += 1) {
      three = nextThree(three, part, place);
      if (place >= 2 && !((this.threes[three >> 3] ?? 0) & (1 << (three & 7)))) return false;
    }
    return true;
  }

  /** Index of the first line, starting at `from`, that contains all parts. Returns the number of lines if there is none. */
  private next(parts: readonly string[], from: number): number {
    let line = from;
    for (let start = -1; start !== line; ) {
      start = line;
      for (const part of parts) {
        const found = this.text.indexOf(part, this.breaks[line]);
        if (found < 0) return this.breaks.length - 1;
        while ((this.breaks[line + 1] ?? Number.POSITIVE_INFINITY) <= found) line += 1;
      }
    }
    return line;
  }
}
