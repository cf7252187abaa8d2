import { trim } from "../../core/values/text";

/** In characters. No message is nearly as long, and without an end to a line the memory would have none either. */
const LONGEST = 16 * 1024 * 1024;

/**
 * The lines of a text that comes in pieces, without the blank ones. Only LF, CR or both end one: a pasted list may hold
 * other separators. The end of a line that is too long is left out, so that it is no message any more.
 */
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
