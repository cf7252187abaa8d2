/** Returns a function that calls `run` only if its argument is a string, because a page could send any value. */
export function withText(run: (text: string) => void): (text: unknown) => void {
  return text => {
    if (typeof text === "string") run(text);
  };
}

export function withTexts(run: (first: string, second: string) => void): (first: unknown, second: unknown) => void {
  return (first, second) => {
    if (typeof first === "string" && typeof second === "string") run(first, second);
  };
}
