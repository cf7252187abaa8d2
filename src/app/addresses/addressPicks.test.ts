import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { AddressFields } from "../../core/records/addressFields";
import { AddressPicks } from "./addressPicks";

const HOME = { ...AddressFields.empty, attention: "Ann", address: "482 Maple Street", street2: "Suite 4" };
const READ = { billing: { ...HOME, city: "Columbus" }, shipping: AddressFields.empty };
const MILL = { placeID: "place-mill-1", main: "9 Mill Road" };
const MILL_ROAD = { address: "9 Mill Rd", street2: "", city: "Dublin", state: "OH", zip: "43017", country: "USA" };
const MAPLE = { placeID: "place-maple", main: "482 Maple Street" };
const MAPLE_STREET = { ...MILL_ROAD, address: "482 Maple St", city: "Columbus", state: "", zip: "" };

/** An editor with nothing but its addresses. */
class Form {
  typed = READ;
  isLocked = false;
  readonly refusals: string[] = [];
  readonly picks = new AddressPicks(
    change => {
      if (!this.isLocked) this.typed = { ...this.typed, ...change(this.typed, READ) };
    },
    message => this.refusals.push(message),
  );

  get billing() {
    return this.typed.billing;
  }
}

let form: Form;

beforeEach(() => {
  vi.useFakeTimers();
  form = new Form();
});
afterEach(() => void vi.useRealTimers());

test("a pick shows at once, and can be saved when its place is there", () => {
  form.picks.begin("billing", MILL);
  expect([form.billing.address, form.picks.isPending]).toEqual(["9 Mill Road", true]);
  form.picks.fill("billing", MILL_ROAD, MILL);
  expect([form.billing, form.picks.isPending]).toEqual([{ attention: "Ann", ...MILL_ROAD }, false]);
  vi.advanceTimersByTime(20_000);
  expect([form.billing.city, form.refusals]).toEqual(["Dublin", []]);
});

test("a late place takes nothing from what was typed meanwhile", () => {
  form.picks.begin("billing", MILL);
  form.picks.type("billing.city", "");
  form.picks.type("billing.city", "Columbus"); // As it was before, but by hand.
  form.picks.type("billing.attention", "Bob");
  form.picks.type("billing.address", "9 Mill Road, rear");
  expect(form.picks.isPending).toBe(true);
  form.picks.fill("billing", MILL_ROAD, MILL);
  expect(form.billing).toMatchObject({
    ...{ attention: "Bob", address: "9 Mill Road, rear", city: "Columbus", zip: "43017" },
  });
  form.picks.begin("billing", MAPLE);
  form.picks.type("billing.address", "12 Elm");
  expect(form.picks.isPending).toBe(false);
  form.picks.fill("billing", MAPLE_STREET, MAPLE);
  expect(form.billing).toMatchObject({ address: "12 Elm", zip: "43017" });
});

test("only the place of the last pick counts", () => {
  form.picks.begin("billing", MILL);
  form.picks.begin("billing", MAPLE);
  form.picks.fill("billing", MILL_ROAD, MILL);
  expect([form.billing.city, form.picks.isPending]).toEqual(["Columbus", true]);
  form.picks.fill("shipping", MAPLE_STREET, MAPLE);
  expect(form.typed.shipping).toEqual(AddressFields.empty);
});

test.each([
  ["never comes", () => vi.advanceTimersByTime(20_000)],
  ["can't be found out", () => form.picks.fill("billing", null, MILL)],
])("when a place %s, the street is as it was and it is said why", (_, end) => {
  form.picks.type("billing.address", "9 mil");
  form.picks.begin("billing", MILL);
  end();
  expect([form.billing.address, form.picks.isPending]).toEqual(["9 mil", false]);
  expect(form.refusals).toEqual([expect.stringContaining("where 9 Mill Road is")]);
});

test("a street that never had its town doesn't come back", () => {
  form.picks.begin("billing", MILL);
  form.picks.begin("billing", MAPLE);
  form.picks.fill("billing", null, MAPLE);
  expect(form.billing).toEqual(READ.billing);
});

test("a unit leaves with its street and comes back with it, but not over what a person typed", () => {
  const pick = (picked: typeof MILL, place: typeof MILL_ROAD) => {
    form.picks.begin("billing", picked);
    form.picks.fill("billing", place, picked);
    return form.billing.street2;
  };
  expect([pick(MILL, MILL_ROAD), pick(MAPLE, MAPLE_STREET)]).toEqual(["", "Suite 4"]);
  pick(MILL, MILL_ROAD);
  form.picks.type("billing.street2", "");
  expect(pick(MAPLE, MAPLE_STREET)).toBe("");
});

test("nothing is held for a form that can't be changed, or has another record by now", () => {
  form.isLocked = true;
  form.picks.begin("billing", MILL);
  expect(form.picks.isPending).toBe(false);
  form.isLocked = false;
  form.picks.begin("billing", MILL);
  form.picks.forget();
  form.typed = READ;
  vi.advanceTimersByTime(20_000);
  form.picks.fill("billing", MILL_ROAD, MILL);
  expect([form.typed, form.refusals]).toEqual([READ, []]);
});
