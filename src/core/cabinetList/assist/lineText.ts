import { singleSpaced } from "../../language/patterns";
import { foldWidth } from "../../values/text";
import { withoutContactDetails } from "../text/contactDetails";
import { withoutPrices } from "../text/workingText";

/** What the rules can read. The AI reads other scripts too. */
const READABLE = /[\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]+/gu;

/** A customer's text as the AI is sent it: without the prices and the contact details, which the rules pass over too. */
export function lineText(text: string): string {
  const own = withoutContactDetails(foldWidth(text));
  return singleSpaced(own.replace(READABLE, run => ` ${withoutPrices(run)} `));
}
