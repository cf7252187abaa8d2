/*
 * Checks how the pipelines of the CRM's deal layouts become one list for the user to choose from.
 * Layouts are put into an in-memory CRM, and the last test replaces its answers to imitate an
 * empty and a failed response. Unused layouts are skipped, but a duplicate or incomplete entry
 * makes the whole list fail.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO, ZohoRecords, zohoSays } from "../../testing/service/zoho/zoho";
import { CRM, type DealLayout, dealLayout } from "../../testing/service/zoho/zohoCRM";
import { zohoAt } from "../../testing/service/zohoSource";
import type { JSONObject } from "../values/json";
import { crmPipelines } from "./crmPipelines";

function serviceWith(...layouts: readonly DealLayout[]): MemoryService {
  const zoho = new ZohoRecords();
  zoho.of(CRM).layouts = layouts;
  return new MemoryService(zoho);
}

/**
 * Takes the pipelines as raw rows, so that a test can leave out fields or let the displayed and
 * the actual value differ.
 */
const withPipelines = (...pipelines: readonly JSONObject[]) => ({ ...dealLayout("1", "Standard", []), pipelines });

test("the pipelines of all layouts in use are listed by name, with the value that a deal gets", async () => {
  // Removes `visible` from the row: a layout that doesn't say whether it is visible still counts
  // as in use.
  const { visible: _, ...row } = dealLayout("3", "", []).row;
  const service = serviceWith(
    withPipelines(
      { id: "11", display_value: "Lane 10", actual_value: "Lane_10 " },
      { id: "12", display_value: " ", actual_value: "Lane 9" },
    ),
    dealLayout("2", "Hidden", ["Hidden"], { visible: false }),
    dealLayout("4", "Old", ["Old"], { status: "inactive" }),
    { row, pipelines: [{ id: "31", actual_value: "Lane 10" }] },
  );
  // Lane 9 comes before Lane 10, so numbers within names are compared as numbers and not digit by
  // digit. The blank display value is replaced by the actual one. "Lane_10 " keeps its trailing
  // space, because the actual value is passed on as it came.
  expect(await crmPipelines(zohoAt(service))).toEqual([
    { id: "12", actualValue: "Lane 9", displayName: "Lane 9", layoutID: "1", layoutName: "Standard" },
    { id: "31", actualValue: "Lane 10", displayName: "Lane 10", layoutID: "3", layoutName: "" },
    { id: "11", actualValue: "Lane_10 ", displayName: "Lane 10", layoutID: "1", layoutName: "Standard" },
  ]);
});

const GOOD = { id: "11", actual_value: "Retail" };

// The first case repeats pipeline 11, which is complete in itself, so only the repetition can be
// the reason for the refusal. A layout name of null is refused, although the empty name in the
// test above is accepted.
test.each<{ what: string; layouts: readonly DealLayout[]; said: string }>([
  { what: "a pipeline twice", layouts: [withPipelines(GOOD), withPipelines(GOOD)], said: "duplicate pipelines" },
  { what: "a pipeline without a value", layouts: [withPipelines({ id: "11" })], said: "an incomplete pipeline" },
  {
    what: "a layout without a name",
    layouts: [dealLayout("1", "Standard", [], { name: null })],
    said: "an incomplete deal layout",
  },
])("a list with $what is refused", async ({ layouts, said }) => {
  await expect(crmPipelines(zohoAt(serviceWith(...layouts)))).rejects.toThrow(
    `Zoho CRM returned ${said}. Refresh pipelines and try again.`,
  );
});

test("a CRM without layouts has no pipelines, and one that fails says why", async () => {
  const service = serviceWith();
  // Status 204 means that there is no content, so the result is an empty list and not an error.
  service.next(ZOHO, { answer: zohoSays(204, {}) });
  expect(await crmPipelines(zohoAt(service))).toEqual([]);
  // The body gives no reason, so the message falls back on a general text and adds the HTTP
  // status.
  service.next(ZOHO, { answer: zohoSays(500, {}) });
  await expect(crmPipelines(zohoAt(service))).rejects.toThrow(
    "Could not sync CRM pipelines: Incomplete settings response. (HTTP 500).",
  );
});
