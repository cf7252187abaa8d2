/*
 * Checks how streamed text is cut into lines, with the pieces given by hand so that a break can
 * fall anywhere, and that an endless line is cut short.
 */
import { expect, test } from "vitest";
import { inputLines } from "./inputLines";

async function linesOf(...pieces: readonly string[]): Promise<readonly string[]> {
  const lines: string[] = [];
  for await (const line of inputLines(
    (async function* () {
      yield* pieces;
    })(),
  ))
    lines.push(line);
  return lines;
}

// In the second case CR ends one piece and LF starts the next. The empty line between them is
// dropped as blank, so the pair acts as one break.
test.each([
  { what: "are cut at LF, CR and both", pieces: ["a\nb\rc\r\nd"], lines: ["a", "b", "c", "d"] },
  { what: "go on from piece to piece", pieces: ["a", "b\r", "\nc", "d\n"], lines: ["ab", "cd"] },
  { what: "leave out the blank ones", pieces: ["\n \t\na\n\n"], lines: ["a"] },
  { what: "keep other separators", pieces: ["a\u2028b\u2029c\u0085d\fe"], lines: ["a\u2028b\u2029c\u0085d\fe"] },
])("lines $what", async ({ pieces, lines }) => expect(await linesOf(...pieces)).toEqual(lines));

test("a line without an end doesn't fill the memory, and the next is read", async () => {
  // Pieces are added while the line has at most 16 Mi characters, so 17 of the 40 are kept, which
  // is below the 20 allowed here.
  const megabyte = "x".repeat(2 ** 20);
  const [first, second] = await linesOf(...Array<string>(40).fill(megabyte), "\n", "next");
  expect(first?.length).toBeLessThan(20 * 2 ** 20);
  expect(second).toBe("next");
});
