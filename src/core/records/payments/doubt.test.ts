/*
 * Checks how long the mark of a possibly outdated record lasts.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { parseJSON, stringifyJSON } from "../../values/json";
import { doubtOf, inDoubt } from "./doubt";

test("a record stays marked when something else of it changes, and isn't any more once it comes from a file", () => {
  const marked = inDoubt(documentOf("invoices", { id: "7" }), "No answer.");
  // Object spread copies symbol keys too, so the mark survives an edited copy.
  expect(doubtOf({ ...marked, reference: "Kitchen" })).toEqual({ failure: "No answer." });
  // JSON leaves symbol keys out, so the parsed record has no mark.
  expect(doubtOf(parseJSON(stringifyJSON(marked)) as typeof marked)).toBeNull();
});
