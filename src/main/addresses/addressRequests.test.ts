/*
 * Runs the address requests against a service held in memory and checks both what the window gets
 * back and what the service was asked. `office` builds a new service and model for each test, so
 * the requests counted belong to that test alone. A held or faulty answer is set on the ADDRESS
 * route before the first request, and a fault lasts until the function that `always` returned is
 * called.
 */
import { expect, test } from "vitest";
import { uuid } from "../../core/values/text";
import { officeModelAt } from "../../testing/people/office";
import { MemoryService } from "../../testing/service/memoryService";
import { ADDRESS } from "../../testing/service/records/addresses";
import { Refusal } from "../../testing/service/routes";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { addressRequests } from "./addressRequests";

function office() {
  const service = new MemoryService(new ZohoRecords());
  const app = officeModelAt(service);
  return { service, app, ...addressRequests(app) };
}

test("a street is suggested, and the rest of its address found", async () => {
  const { app, addressSuggestions } = office();
  const session = uuid();
  // A null answer becomes an empty list, so the comparison below fails instead of the
  // destructuring throwing.
  const [first, ...others] = (await addressSuggestions(" 1200  mapl ", session)) ?? [];
  expect([first, others.length]).toEqual([
    { placeID: first?.placeID, main: "1200 Maple Street", secondary: "Columbus, OH, USA" },
    4,
  ]);
  expect(await app.addresses.place(first?.placeID ?? "", session)).toEqual({
    ...{ address: "1200 Maple Street", street2: "Suite 100", city: "Columbus", state: "OH", zip: "43215" },
    country: "USA",
  });
});

test("a newer text ends the request before it", async () => {
  const { service, addressSuggestions } = office();
  const release = service.hold(ADDRESS);
  const older = addressSuggestions("482 map", uuid());
  // Waits until the older request has reached the service. Otherwise the newer text could overtake
  // it before it was sent, and nothing under way would be ended.
  await expect.poll(() => service.asked.some(({ route }) => route === ADDRESS)).toBe(true);
  expect(await addressSuggestions("482 maplew", uuid())).toHaveLength(3);
  // The older request settles with an empty list while its answer is still held, because `release`
  // comes only afterwards.
  expect(await older).toEqual([]);
  release();
});

test.each([
  { answer: "dropped" },
  { answer: new Refusal(500) },
  { answer: new Refusal(401, {}) },
  { answer: new Refusal(404) },
  { answer: new Refusal(200, { suggestions: [null] }) },
] as const)("nobody is told of a failure, and the next text is asked for again: %j", async fault => {
  const { service, app, addressSuggestions } = office();
  const end = service.always(ADDRESS, fault);
  expect(await addressSuggestions("482 map", uuid())).toEqual([]);
  expect(await app.addresses.place("place-482-0-0", uuid())).toBeNull();
  end();
  // The same text brings five suggestions now, so a failure is neither remembered for that text
  // nor taken for a service without a map.
  expect(await addressSuggestions("482 map", uuid())).toHaveLength(5);
  expect(app.payments.isConnected).toBe(true);
});

test("a service without a map isn't asked twice", async () => {
  const { service, addressSuggestions } = office();
  service.always(ADDRESS, { answer: new Refusal(503, { code: "not_configured", error: "No map is set up." }) });
  expect([await addressSuggestions("482 map", uuid()), await addressSuggestions("482 map", uuid())]).toEqual([
    null,
    null,
  ]);
  // The first refusal is enough to switch suggestions off: the second call gives null without a
  // request.
  expect(service.askedOf(ADDRESS)).toHaveLength(1);
});

test("nothing is sent in the demo, nor for what is no street", async () => {
  const { service, app, addressSuggestions } = office();
  // Only “48” is text and gets as far as the model. The number and null already fail the type
  // check.
  for (const street of ["48", 482, null]) expect(await addressSuggestions(street, uuid())).toEqual([]);
  expect(await app.addresses.place("../account", uuid())).toBeNull();
  app.connection.useDemo();
  expect(await addressSuggestions("482 map", uuid())).toEqual([]);
  expect(service.askedOf(ADDRESS)).toEqual([]);
});
