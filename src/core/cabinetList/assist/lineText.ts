import { withoutContactDetails } from "../../language/contactDetails";
import { singleSpaced } from "../../language/patterns";
import { foldWidth } from "../../values/text";
import { withoutPrices } from "../text/workingText";

/** Latin letters, digits and signs. Prices are removed only there, because the removal would also delete Chinese letters. */
const READABLE = /[\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]+/gu;

/** Customer's text as it is sent to the AI, without prices and contact details. */
export function lineText(text: string): string {
  const own = withoutContactDetails(foldWidth(text));
  return singleSpaced(own.replace(READABLE, run => ` ${withoutPrices(run)} `));
}
