import { benchAllowance } from "./allowance";
import { benchAssistants } from "./assistants";
import { benchCabinetList } from "./cabinetList";
import { benchCatalog } from "./catalog";
import { benchCombinedPdf } from "./combinedPdf";
import { benchDirectories } from "./directories";
import { benchQuote } from "./quote";
import { benchStart } from "./start";

const BENCHES = {
  start: benchStart,
  catalog: benchCatalog,
  directories: benchDirectories,
  list: benchCabinetList,
  quote: benchQuote,
  pdf: benchCombinedPdf,
  assistants: benchAssistants,
  allowance: benchAllowance, // last, because it replaces the clock
};

/** Runs the named benchmarks, or all if there are no names. */
export async function bench(names: readonly string[], collectGarbage: () => void): Promise<void> {
  for (const [name, run] of Object.entries(BENCHES)) {
    if (names.length === 0 || names.includes(name)) await run(collectGarbage);
  }
}
