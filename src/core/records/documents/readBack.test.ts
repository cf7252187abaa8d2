/*
 * Checks the warning for a save that succeeded although the returned record doesn't show
 * everything that was entered. Each case changes the input of a plain quote and compares it with a
 * second quote, which plays the answer from Books. What wasn't asked for must not be reported, and
 * what the answer leaves uncertain must be.
 */
import { expect, test } from "vitest";
import { inputOf, recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { missingAfterSave } from "./readBack";
import { RecordCharges } from "./recordCharges";
import type { RecordInput } from "./recordInput";

const TEN_PERCENT = { ...RecordCharges.none, discount: { value: dec("10"), percent: true } };
/**
 * The adjustment description is left out on purpose: an answer like this doesn't say whether there
 * is one. That alone triggers the warning when the input asks to clear it.
 */
const FREE = { discount: null, shipping: 0, adjustment: 0 };
/**
 * The same charges as `TEN_PERCENT`, but in the JSON form that `recordOf` takes.
 */
const SHOWN = { ...FREE, discount: { value: 10, percent: true } };
const CHARGES = "the discount, shipping and adjustment you entered";

// The date with spaces matches because it is trimmed before the comparison. Blocked charges can
// confirm a discount that they show, but not that one is gone.
test.each<[what: string, changes: Partial<RecordInput>, shown: JSONObject, missing: string | null]>([
  ["nothing that wasn't asked for counts", {}, { date: "2020-01-01", charges: null }, null],
  [
    "all shows",
    { date: " 2026-01-05 ", salespersonID: "7", charges: TEN_PERCENT },
    { salesperson: { id: 7 }, charges: SHOWN },
    null,
  ],
  ["nobody sells it", { salespersonID: "7" }, {}, "the salesperson you chose"],
  ["two are missing", { date: "2026-02-05", charges: TEN_PERCENT }, {}, `the date you entered and ${CHARGES}`],
  [
    "all are missing",
    { date: "2026-02-05", charges: TEN_PERCENT, salespersonID: "7" },
    {},
    `the salesperson you chose, the date you entered and ${CHARGES}`,
  ],
  ["there are no charges", { charges: RecordCharges.none }, { charges: null }, CHARGES],
  [
    "a discount of 0 is none",
    { charges: RecordCharges.none },
    { charges: { ...FREE, discount: { value: 0, percent: true } } },
    null,
  ],
  [
    "blocked charges may hide a discount",
    { charges: RecordCharges.none },
    { charges: { ...FREE, blocked: "Mixed" } },
    CHARGES,
  ],
  ["blocked charges show one", { charges: TEN_PERCENT }, { charges: { ...SHOWN, blocked: "Mixed" } }, null],
  [
    "a description stays",
    { charges: RecordCharges.none },
    { charges: { ...FREE, adjustmentDescription: "Fee" } },
    CHARGES,
  ],
  [
    "a description that was never read may stay",
    { charges: { ...RecordCharges.none, adjustmentDescriptionGiven: false } },
    { charges: { ...FREE, adjustmentDescription: "Fee" } },
    null,
  ],
  [
    "nobody says that it is gone",
    { charges: RecordCharges.none, clearsAdjustmentDescription: true },
    { charges: FREE },
    CHARGES,
  ],
])("after a save: %s", (_, changes, shown, missing) => {
  // Input without changes asks for no date, salesperson or charges, so the first case passes even
  // though the answer differs in date and charges.
  const message = missingAfterSave(inputOf(recordOf("quote"), changes), recordOf("quote", shown));
  // The advice after "Reopen it" isn't compared, because it differs when only the salesperson is
  // missing.
  if (missing === null) expect(message).toBeNull();
  else expect(message).toContain(`The quote was saved, but Zoho Books doesn't show ${missing}. Reopen it`);
});
