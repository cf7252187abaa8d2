import { type IsSKU, LONGEST_WINDOW, runsAt, SKU_TOKEN } from "../text/tokens";

/** Whether something is shaped like a code, or is one of the catalog's that isn't: "shoe", "sample door", "b 15". */
export function mentionsSKU(tokens: readonly string[], isSKU: IsSKU): boolean {
  return tokens.some((_, place) => hasSKUAt(tokens, place, isSKU));
}

export function hasSKUAt(tokens: readonly string[], place: number, isSKU: IsSKU): boolean {
  const isMention = (run: readonly string[]) => !/\d/.test(run.slice(0, -1).join("")) && isSKU(run.join(""));
  return SKU_TOKEN.test(tokens[place] ?? "") || runsAt(tokens, place).some(isMention);
}

/** Whether a number completes a code of the catalog that the tokens before it begin: "wf3 30", "w 30 x 36". */
export function completesSKU(before: readonly string[], number: string, isSKU: IsSKU): boolean {
  const tokens = (before.at(-1) === "x" ? before.slice(0, -1) : before).slice(1 - LONGEST_WINDOW);
  return tokens.some((_, first) => isSKU(tokens.slice(first).join("") + number));
}
