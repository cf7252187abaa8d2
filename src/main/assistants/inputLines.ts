import { trim } from "../../core/values/text";

/** Maximum characters of a line. Without a limit, input without line breaks would fill the memory. */
const LONGEST = 16 * 1024 * 1024;

/** Splits streamed text at LF and CR, and skips blank lines. Other line separators may be part of a pasted list. */
export async function* inputLines(pieces: AsyncIterable<string>): AsyncGenerator<string, void> {
  let line = "";
  for await (const piece of pieces) {
    const [end = "", ...next] = piece.split(/[\r\n]/);
    if (line.length <= LONGEST) line += end;
    for (const start of next) {
      if (trim(line) !== "") yield line;
      line = start;
    }
  }
  if (trim(line) !== "") yield line;
}
