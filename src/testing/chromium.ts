import { chromiumProgram as findProgram } from "../../scripts/chromium.mjs";

export function chromiumProgram(): string {
  const program = findProgram();
  if (!program) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of its program.");
  return program;
}
