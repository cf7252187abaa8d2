import { Format } from "../values/format";
import { joinPresent, trim } from "../values/text";
import type { QuoteLine } from "./quoteLine";

/** The description of the item that a line sells. Null if the catalog lacks the item. */
export type ItemText = (line: QuoteLine) => string | null;

/** What somebody wrote on a line beside its item's description: "Hinges LEFT". Null where nobody can tell one from the other. */
export function noteOf(line: QuoteLine, itemText: ItemText): string | null {
  const own = itemText(line);
  if (line.description === "" || line.description === own) return "";
  return own !== null && line.description.includes(own) ? trim(line.description.replace(own, "")) : null;
}

/** The line with the notes of those that give way to it: "2 × Hinges LEFT" if there are more than two pieces now. */
export function withNotesOf(line: QuoteLine, replaced: readonly QuoteLine[], itemText: ItemText): QuoteLine {
  const notes = replaced.map(each => {
    const note = noteOf(each, itemText);
    return note && each.quantity.lt(line.quantity) ? `${Format.quantity(each.quantity)} × ${note}` : (note ?? "");
  });
  return { ...line, description: joinPresent([line.description, ...notes], "\n") };
}
