import type { Steps } from "../http/steps";

const JOINED_AT_ONCE = 250;

/** Many short texts as one, a line for each: one long text is searched several times as fast. */
export class Lines {
  private constructor(
    private readonly text: string,
    /** Where the break before each line is, and the one after the last. */
    private readonly breaks: Uint32Array,
  ) {}

  static *building<Entry>(entries: readonly Entry[], line: (entry: Entry) => string): Steps<Lines> {
    const breaks = new Uint32Array(entries.length + 1);
    const pieces = [""];
    for (let first = 0; first < entries.length; first += JOINED_AT_ONCE) {
      const lines = entries.slice(first, first + JOINED_AT_ONCE).map(line);
      for (const [place, { length }] of lines.entries()) {
        breaks[first + place + 1] = (breaks[first + place] ?? 0) + length + 1;
      }
      pieces.push(lines.join("\n"));
      yield;
    }
    return new Lines([...pieces, ""].join("\n"), breaks);
  }

  /** The places of the first lines that have all the parts. */
  having(parts: readonly string[], limit: number): readonly number[] {
    const places: number[] = [];
    const count = this.breaks.length - 1;
    for (let place = this.next(parts, 0); place < count && places.length < limit; place = this.next(parts, place + 1)) {
      places.push(place);
    }
    return places;
  }

  has(place: number, parts: readonly string[]): boolean {
    const line = this.text.slice(this.breaks[place], this.breaks[place + 1]);
    return parts.every(part => line.includes(part));
  }

  /** The first line from a place on that has all the parts, or the place after the last line. */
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
