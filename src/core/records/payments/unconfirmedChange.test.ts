/*
 * Checks how long the mark of an unconfirmed save lasts on a record.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { parseJSON, stringifyJSON } from "../../values/json";
import { markUnconfirmed, unconfirmedChange } from "./unconfirmedChange";

test("a record stays marked when something else of it changes, and isn't any more once it comes from a file", () => {
  const marked = markUnconfirmed(documentOf("invoices", { id: "7" }), { failure: "No answer." });
  // The spread copies symbol keys too, so an edited copy keeps the mark.
  expect(unconfirmedChange({ ...marked, reference: "Kitchen" })).toMatchObject({ failure: "No answer." });
  // JSON leaves out symbol keys, so the mark is lost here.
  expect(unconfirmedChange(parseJSON(stringifyJSON(marked)) as typeof marked)).toBeNull();
});
