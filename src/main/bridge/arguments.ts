/** An intent whose arguments are all texts, as many as its function names. With anything else it does nothing. */
export function withTexts(run: (first: string, second: string) => void): (...given: readonly unknown[]) => void {
  return (...[first, second = run.length < 2 ? "" : null]) => {
    if (typeof first === "string" && typeof second === "string") run(first, second);
  };
}
