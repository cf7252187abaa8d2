/*
 * Tests how the designs of a quote are requested and read. The first two tests use a service in
 * memory that holds a few designs, and look at the requests it received as well as at the result.
 * The last one queues up ready-made answers, to control the exact rows.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { drivenClient } from "../../testing/service/plandrelClient";
import { DESIGNS, Designs } from "../../testing/service/quote/designs";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { MAKER } from "../maker";
import { plandrelDesigns } from "./plandrelDesigns";

/**
 * With an empty reference and no customer, only the estimate and organization are sent.
 */
const QUOTE = { organizationID: MAKER.organizationID, estimateID: "501", reference: "", customerID: null };

function office() {
  const service = new MemoryService(new ZohoRecords());
  // d2 belongs to both the quote and customer 201, so it could match in two ways. d3 belongs to
  // another customer and can be found only by a reference that names it.
  service.zoho.of(Designs).all = [
    { id: "d1", name: "Their bath", customerID: "201" },
    { id: "d2", name: "Their laundry", estimateID: "501", customerID: "201" },
    { id: "d3", name: "Somebody's kitchen", customerID: "202" },
  ];
  return { service, client: drivenClient({}, { transport: service.transport }).client };
}

test("finds designs by the quote's reference, by the quote and by its customer", async () => {
  const { service, client } = office();
  const reference = " Kitchen (Plandrel design d3) ";
  // d2 is listed once, under its better match "estimate".
  expect(await plandrelDesigns(client, { ...QUOTE, reference, customerID: "201" })).toMatchObject([
    { id: "d3", match: "reference" },
    { id: "d2", match: "estimate" },
    { id: "d1", match: "customer" },
  ]);
  // 101 characters are one over the limit, so the reference is left out of the query and the
  // request still succeeds. Only the match by estimate remains.
  expect(await plandrelDesigns(client, { ...QUOTE, reference: "x".repeat(101) })).toMatchObject([{ id: "d2" }]);
  expect(service.askedOf(DESIGNS).map(({ query }) => Object.keys(query))).toEqual([
    ["estimate", "organization", "reference", "customer"],
    ["estimate", "organization"],
  ]);
});

test("asks for no quote but one of Books", async () => {
  const { service, client } = office();
  // The ID contains "&customer=202", which would look like a further query item.
  const designs = plandrelDesigns(client, { ...QUOTE, estimateID: "501&customer=202" });
  await expect(designs).rejects.toThrow("Invalid Books quote or organization ID.");
  // The IDs are checked before anything is sent, so the service sees no request.
  expect(service.asked).toEqual([]);
});

test("reads the first 20 rows, and no list that has anything else in it", async () => {
  const { client, service } = drivenClient();
  const row = (id: number) => ({ id, name: `Room ${id}`, match: "customer", url: `${MAKER.service}/designs/${id}` });
  const rows = Array.from({ length: 25 }, (_, place) => row(place));
  // The row at place 3 has no name and is skipped. The list is cut to 20 rows before that, so 19
  // designs remain and row 20 doesn't move up.
  service.answer(200, { designs: rows.with(3, { ...row(3), name: "" }) });
  expect((await plandrelDesigns(client, QUOTE)).map(({ id }) => id)).toEqual(
    rows
      .slice(0, 20)
      .map(({ id }) => `${id}`)
      .filter(id => id !== "3"),
  );
  // An entry that isn't an object makes the whole list unreadable, unlike an object with a missing
  // name, which costs only its own row.
  service.answer(200, { designs: [row(1), null] });
  await expect(plandrelDesigns(client, QUOTE)).rejects.toMatchObject({ kind: "unavailable" });
});
