import { singleSpaced } from "../../language/patterns";
import { foldWidth } from "../../values/text";
import { withoutContactDetails } from "../text/contactDetails";
import { withoutPrices } from "../text/workingText";

/** Runs of Latin letters, digits and signs. Other scripts are left alone, because removing prices would delete them. */
const READABLE = /[\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]+/gu;

/** Customer's text as it is sent to the AI, without prices and contact details. */
export function lineText(text: string): string {
  const own = withoutContactDetails(foldWidth(text));
  return singleSpaced(own.replace(READABLE, run => ` ${withoutPrices(run)} `));
}
