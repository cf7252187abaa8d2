import { asciiFold } from "../../language/asciiFold";
import { assemblyWishes } from "../../language/assemblyWish";
import { isMailFooter, mayChangeItems, speaksOfColors } from "../../language/changingWords";
import { withoutContactDetails } from "../../language/contactDetails";
import { givesColors } from "../../language/kitchenColors";

/** Maximum number of characters to read of a text, because the patterns are slow on long ones. */
const LONGEST = 1_000;
const CLAUSE_END = /[.!?;()|]|, /;

interface Surroundings {
  /** "one" if the catalog has only one color, "taken" if the items have the colors that the texts give. */
  readonly colors: "one" | "taken" | "open";
  /** True if the list answers a quote, so that a wish for assembly may concern the items on the quote. */
  readonly isAnswer: boolean;
}

/** True if a text beside the items may change their counts or colors, or what is wanted at all. */
export function mayConcernItems(text: string, { colors, isAnswer }: Surroundings): boolean {
  const folded = asciiFold(withoutContactDetails(text.slice(0, LONGEST)));
  const mayRecolor = (clause: string) => speaksOfColors(clause) && (colors === "open" || !givesColors(clause));
  const concerns = (clause: string) => {
    if (assemblyWishes(clause).length > 0) return isAnswer;
    return mayChangeItems(clause) || (colors !== "one" && mayRecolor(clause));
  };
  const isLabel = (text.match(/[a-z]{2,}/gi) ?? []).length < 2; // the "Remove" of a cart
  return !isLabel && !isMailFooter(folded) && folded.split(CLAUSE_END).some(concerns);
}
