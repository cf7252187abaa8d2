import { expect, test } from "vitest";
import { annAndBob } from "../../testing/people/customerEditing";
import { atRest, officeModelAt } from "../../testing/people/office";
import { MemoryService } from "../../testing/service/memoryService";

const CUSTOMERS = "GET /api/tessan/zoho?path=contacts";

test.each([
  { what: "who was typed is the quote's as soon as they can be", typed: "ann", goesOn: false, customer: "Ann Smith" },
  { what: "nobody is, where somebody has typed on", typed: "ann", goesOn: true, customer: undefined },
  { what: "nobody is, where nobody was typed", typed: "", goesOn: false, customer: undefined },
])("while the customers are read for the first time, $what", async ({ typed, goesOn, customer }) => {
  const service = new MemoryService(annAndBob());
  const release = service.hold(CUSTOMERS);
  const app = officeModelAt(service);
  app.search.search(typed, "customers");
  await expect.poll(() => service.askedOf(CUSTOMERS)).toHaveLength(1);
  app.quoteActions.addSelectedToQuote();
  expect(app.toast.text).toBe("The customers are still being read.");
  if (goesOn) app.search.typed += 1;
  release();
  await atRest(app);
  expect(app.customers.selected).not.toBeNull();
  expect(app.quote.draft.customer?.name).toBe(customer);
});
