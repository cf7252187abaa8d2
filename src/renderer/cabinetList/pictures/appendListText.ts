/** Puts the lines that were read below what is there. */
export function appendListText(text: string, lines: string): string {
  const before = text.trimEnd();
  return before === "" ? lines : `${before}\n${lines}`;
}
