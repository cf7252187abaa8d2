import { trim } from "../../values/text";
import { RecordKind } from "../recordKind";
import { RecordCharges } from "./recordCharges";
import type { RecordInput } from "./recordInput";
import type { RecordView } from "./recordView";

const SALESPERSON = "the salesperson you chose";
const LIST = new Intl.ListFormat("en-GB");

/** What the person is told when a save landed and Books doesn't show all of it. Null when it does. */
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
  // Blocked charges may lack a discount that Books has.
  if (shown.blocked !== null && !charges.discount) return false;
  if (clearsAdjustmentDescription && !shown.adjustmentDescriptionGiven) return false;
  const { adjustmentDescription } = RecordCharges.sendsDescription(charges) ? shown : charges;
  return RecordCharges.same(charges, { ...shown, adjustmentDescription });
}
