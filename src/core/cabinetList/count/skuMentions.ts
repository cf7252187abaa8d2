import { type IsSKU, LONGEST_WINDOW, runsAt, SKU_TOKEN } from "../text/tokens";

/** Whether something is shaped like a code, or is one of the catalog's that isn't: "shoe", "sample door", "b 15". */
export function mentionsSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return tokens.some((_, start) => runsAt(tokens, start).some(run => isMention(run, isSKU)));
}

export function beginsWithSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return runsAt(tokens, 0).some(run => isMention(run, isSKU));
}

/** Whether the last tokens spell a code of the catalog. */
export function endsInSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return runsEndingAt(tokens, tokens.length - 1).some(run => isSKU(run.join("")));
}

/** Whether a number completes a code of the catalog that the tokens before it begin: "wf3 30", "w 30 x 36". */
export function completesSKU(before: readonly string[], number: string, isSKU: IsSKU): boolean {
  const tokens = [...(before.at(-1) === "x" ? before.slice(0, -1) : before), number];
  return runsEndingAt(tokens, tokens.length - 1).some(run => run.length > 1 && isSKU(run.join("")));
}

function isMention(run: readonly string[], isSKU: IsSKU): boolean {
  if (run.length === 1 && SKU_TOKEN.test(run[0] ?? "")) return true;
  return !/\d/.test(run.slice(0, -1).join("")) && isSKU(run.join(""));
}

function runsEndingAt(tokens: readonly string[], last: number): readonly (readonly string[])[] {
  return tokens
    .slice(Math.max(last + 1 - LONGEST_WINDOW, 0), last + 1)
    .map((_, first, longest) => longest.slice(first));
}
