import type { AnswerCustomer } from "../answer/draftAnswer";
import type { DraftDetails } from "../draft";
import { phrases } from "../words/phrases";

interface Detail {
  readonly key: keyof DraftDetails;
  /** Matches a clause that mentions this customer detail, such as "phone" or "cell" for the phone number. */
  readonly pattern: RegExp;
}

/** Customer details that can be removed, by their names in the AI's answer. */
const DETAILS: ReadonlyMap<string, Detail> = new Map([
  [
    "name",
    { key: "customerName", pattern: phrases("(?<!project …4 )name|customer(?!'s (phone|number|project))|prospect") },
  ],
  ["phone", { key: "phone", pattern: phrases("(tele|cell|)phone|number|cell|mobile") }],
  ["project", { key: "project", pattern: phrases("project") }],
]);
const ZOHO_CUSTOMER = phrases("zoho|customer|link*");

/**
 * Removes customer details that the user no longer wants in the draft, such as the phone number. `cleared` has their
 * old values.
 */
export function keptDetails(
  { clearDetails }: AnswerCustomer,
  earlier: DraftDetails,
  current: Required<DraftDetails>,
  calledOff: (pattern: RegExp) => boolean,
  unchanged: (pattern: RegExp) => boolean,
  problems: string[],
): { readonly details: DraftDetails; readonly cleared: DraftDetails } {
  const details: { -readonly [Key in keyof DraftDetails]: string } = { ...earlier };
  const cleared: typeof details = {};
  for (const name of new Set(clearDetails.slice(0, 3))) {
    const detail = DETAILS.get(name);
    const value = detail && (earlier[detail.key] ?? current[detail.key]);
    if (!detail || !value) continue;
    const { key, pattern } = detail;
    const isDrafted = key in earlier;
    const isBack = isDrafted && unchanged(pattern);
    if (!isBack && !calledOff(pattern)) {
      problems.push(`Kept the ${isDrafted ? "draft's" : "quote's"} ${name}: taking it off wasn't asked for.`);
      continue;
    }
    cleared[key] = value;
    if (current[key] !== "" && !isBack) details[key] = "";
    else delete details[key];
  }
  return { details, cleared };
}

/** Returns `earlier`, the Zoho customer of the draft. Returns null if the user asked to remove this customer. */
export function droppedCustomer(
  { dropZohoCustomer }: AnswerCustomer,
  earlier: string | null,
  calledOff: (pattern: RegExp) => boolean,
  problems: string[],
): string | null {
  if (!dropZohoCustomer || earlier === null) return earlier;
  if (calledOff(ZOHO_CUSTOMER)) return null;
  problems.push(`Kept the Zoho customer “${earlier}”: not using it wasn't asked for.`);
  return earlier;
}
