import { trim } from "../../values/text";
import { RecordKind } from "../recordKind";
import { RecordCharges } from "./recordCharges";
import type { RecordInput } from "./recordInput";
import type { RecordView } from "./recordView";

const SALESPERSON = "the salesperson you chose";
const LIST = new Intl.ListFormat("en-GB");

/** Warns the user if a save succeeded but Books doesn't return all of the changes. Null if nothing is missing. */
export function missingAfterSave(input: RecordInput, saved: RecordView): string | null {
  const missing = [
    !showsSalesperson(input, saved) && SALESPERSON,
    !showsDate(input, saved) && "the date you entered",
    !showsCharges(input, saved) && "the discount, shipping and adjustment you entered",
  ].filter(each => each !== false);
  if (missing.length === 0) return null;
  const what = RecordKind.singular(saved.kind);
  const next =
    missing.length === 1 && missing[0] === SALESPERSON
      ? "Reopen it to check, or change the salesperson in Zoho Books."
      : "Reopen it to check what Zoho Books has before saving again.";
  return `The ${what} was saved, but Zoho Books doesn't show ${LIST.format(missing)}. ${next}`;
}

function showsSalesperson({ salespersonID }: RecordInput, { salesperson }: RecordView): boolean {
  return salespersonID === null || salesperson?.id === trim(salespersonID);
}

function showsDate({ date }: RecordInput, saved: RecordView): boolean {
  return date === null || saved.date === trim(date);
}

function showsCharges({ charges, clearsAdjustmentDescription }: RecordInput, { charges: shown }: RecordView): boolean {
  if (!charges) return true;
  if (!shown) return false;
  // Blocked charges may leave out a discount that Books has, so they can't confirm that a discount was removed.
  if (shown.blocked !== null && !charges.discount) return false;
  if (clearsAdjustmentDescription && !shown.adjustmentDescriptionGiven) return false;
  const { adjustmentDescription } = RecordCharges.sendsDescription(charges) ? shown : charges;
  return RecordCharges.same(charges, { ...shown, adjustmentDescription });
}
