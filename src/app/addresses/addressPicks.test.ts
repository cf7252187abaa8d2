import { beforeEach, expect, test } from "vitest";
import type { AddressPart } from "../../core/addresses/addressesView";
import type { PickedPlace } from "../../core/addresses/place";
import { AddressFields } from "../../core/records/addressFields";
import { type AddressChange, AddressPicks } from "./addressPicks";

const HOME = { ...AddressFields.empty, attention: "Ann", address: "482 Maple Street", street2: "Suite 4" };
const READ = { billing: { ...HOME, city: "Columbus" }, shipping: AddressFields.empty };
const MILL = { placeID: "place-mill-1", main: "9 Mill Road" };
const MILL_ROAD = { address: "9 Mill Rd", street2: "", city: "Dublin", state: "OH", zip: "43017", country: "USA" };
const MAPLE = { placeID: "place-maple", main: "482 Maple Street" };
const MAPLE_STREET = { ...MILL_ROAD, address: "482 Maple St", city: "Columbus", state: "", zip: "" };

/** Stands in for an editor that has only address fields. */
class Form {
  typed = READ;
  isLocked = false;
  readonly refusals: string[] = [];
  private readonly asked = new Map<string, (place: PickedPlace | null) => void>();
  private readonly fillIn = (change: AddressChange) => {
    this.typed = { ...this.typed, ...change(this.typed, READ) };
  };
  readonly picks = new AddressPicks(
    {
      edit: change => this.isLocked || this.fillIn(change),
      fillIn: this.fillIn,
      refuse: message => this.refusals.push(message),
    },
    { place: placeID => new Promise(done => this.asked.set(placeID, done)) },
  );

  pick(part: AddressPart, picked: typeof MILL): void {
    void this.picks.pick(part, picked, "session");
  }

  async answer({ placeID }: typeof MILL, place: PickedPlace | null): Promise<void> {
    this.asked.get(placeID)?.(place);
    await Promise.resolve();
    await Promise.resolve();
  }

  get billing() {
    return this.typed.billing;
  }
}

let form: Form;

beforeEach(() => {
  form = new Form();
});

test("a pick shows at once, and can be saved when its place is there", async () => {
  form.pick("billing", MILL);
  expect([form.billing.address, form.picks.isPending]).toEqual(["9 Mill Road", true]);
  await form.answer(MILL, MILL_ROAD);
  expect([form.billing, form.picks.isPending]).toEqual([{ attention: "Ann", ...MILL_ROAD }, false]);
  expect(form.refusals).toEqual([]);
});

test("a late place takes nothing from what was typed meanwhile", async () => {
  form.pick("billing", MILL);
  form.picks.type("billing.city", "");
  form.picks.type("billing.city", "Columbus"); // The old city, but typed by hand, so the picked place must not replace it.
  form.picks.type("billing.attention", "Bob");
  form.picks.type("billing.address", "9 Mill Road, rear");
  expect(form.picks.isPending).toBe(true);
  await form.answer(MILL, MILL_ROAD);
  expect(form.billing).toMatchObject({
    ...{ attention: "Bob", address: "9 Mill Road, rear", city: "Columbus", zip: "43017" },
  });
  form.pick("billing", MAPLE);
  form.picks.type("billing.address", "12 Elm");
  expect(form.picks.isPending).toBe(false);
  await form.answer(MAPLE, MAPLE_STREET);
  expect(form.billing).toMatchObject({ address: "12 Elm", zip: "43017" });
});

test("only the place of the last pick counts", async () => {
  form.pick("billing", MILL);
  form.pick("billing", MAPLE);
  await form.answer(MILL, MILL_ROAD);
  expect([form.billing.city, form.picks.isPending]).toEqual(["Columbus", true]);
  await form.answer(MAPLE, MAPLE_STREET);
  expect(form.typed.shipping).toEqual(AddressFields.empty);
});

test("when a place can't be found out, the street is as it was and it is said why", async () => {
  form.picks.type("billing.address", "9 mil");
  form.pick("billing", MILL);
  await form.answer(MILL, null);
  expect([form.billing.address, form.picks.isPending]).toEqual(["9 mil", false]);
  expect(form.refusals).toEqual([expect.stringContaining("where 9 Mill Road is")]);
});

test("a street that never had its town doesn't come back", async () => {
  form.pick("billing", MILL);
  form.pick("billing", MAPLE);
  await form.answer(MAPLE, null);
  expect(form.billing).toEqual(READ.billing);
});

test("a unit leaves with its street and comes back with it, but not over what a person typed", async () => {
  const pick = async (picked: typeof MILL, place: typeof MILL_ROAD) => {
    form.pick("billing", picked);
    await form.answer(picked, place);
    return form.billing.street2;
  };
  expect([await pick(MILL, MILL_ROAD), await pick(MAPLE, MAPLE_STREET)]).toEqual(["", "Suite 4"]);
  await pick(MILL, MILL_ROAD);
  form.picks.type("billing.street2", "");
  expect(await pick(MAPLE, MAPLE_STREET)).toBe("");
});

test("a place lands in a form that can't be typed in any more", async () => {
  form.pick("billing", MILL);
  form.isLocked = true;
  await form.answer(MILL, MILL_ROAD);
  expect(form.billing).toMatchObject(MILL_ROAD);
});

test("nothing is held for a form that can't be changed, or has another record by now", async () => {
  form.isLocked = true;
  form.pick("billing", MILL);
  expect(form.picks.isPending).toBe(false);
  form.isLocked = false;
  form.pick("billing", MILL);
  form.picks.forget();
  form.typed = READ;
  await form.answer(MILL, MILL_ROAD);
  expect([form.typed, form.refusals]).toEqual([READ, []]);
});
