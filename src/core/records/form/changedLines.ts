import { excerpt, trim } from "../../values/text";
import type { MergeInput } from "../typedOver";
import { sameTyped } from "../typedText";
import { lineTitle } from "./linesNews";
import { byKey, type Lines, withCurrentKeys } from "./linesOver";
import type { RecordFormLine } from "./recordFormLine";

const LONGEST_QUOTED = 60;

/**
 * Lists what colleagues changed in a record's lines while the user was editing, such as "the quantity of line 1, B15
 * (now “7”)".
 */
export function changedLines(lines: MergeInput<Lines>, ratePrecision?: number): readonly string[] {
  const { typed, before, now } = withCurrentKeys(lines, ratePrecision);
  const [mine, found, there] = [typed, before, now].map(byKey) as [Keyed, Keyed, Keyed];
  const changed = now.flatMap((line, place) => {
    const [own, was] = [mine.get(line.key), found.get(line.key)];
    if (was) return changedParts({ typed: own ?? was, before: was, now: line }).map(part => told(part, line, place));
    return own ? [] : [`${lineTitle(line, place)} (new)`];
  });
  const gone = before.flatMap((line, place) =>
    there.has(line.key) || !mine.has(line.key) ? [] : [`${lineTitle(line, place)} (removed)`],
  );
  return [...gone, ...changed];
}

type Keyed = ReadonlyMap<string, RecordFormLine>;
type Part = "sku" | "name" | "description" | "quantity" | "rate";

/** Fields of a line that colleagues changed. Leaves out fields that the user changed to an equal value. */
function changedParts({ typed, before, now }: MergeInput<RecordFormLine>): readonly Part[] {
  const parts: readonly Part[] = now.category ? ["name", "description"] : ["sku", "description", "quantity", "rate"];
  return parts.filter(part => !sameTyped(before[part], now[part]) && !sameTyped(typed[part], now[part]));
}

function told(part: Part, line: RecordFormLine, place: number): string {
  const text = trim(line[part]);
  const now = text === "" ? "empty" : `“${excerpt(text, LONGEST_QUOTED)}”`;
  return `the ${part === "sku" ? "item" : part} of ${lineTitle(line, place)} (now ${now})`;
}
