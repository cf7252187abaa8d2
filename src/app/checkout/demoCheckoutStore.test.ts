import { expect, test, vi } from "vitest";
import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import { dec } from "../../core/values/decimal";
import { memoryFiles } from "../../testing/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { DemoCheckoutStore } from "./demoCheckoutStore";

const NOW = Date.UTC(2026, 0, 5, 15);
const QUOTE = { id: "501", number: "QT-501", customer: "Ann Smith", total: dec("9007199254740993.01") };

test("a demo's sale goes from Register to Zoho, through a restart after each step", () => {
  const files = memoryFiles();
  const store = () => new DemoCheckoutStore(new FileStorage("", files));
  const step = (next: (checkouts: DemoCheckouts) => DemoCheckouts) => {
    const checkouts = next(store().load());
    expect(store().save(checkouts)).toBe(true);
    expect(store().load()).toEqual(checkouts);
    return checkouts[0];
  };
  const begun = step(all => DemoCheckouts.start(all, QUOTE, NOW));
  const id = begun?.id ?? "";
  expect(begun).toMatchObject({ state: "awaiting_payment", charge: QUOTE.total, canCheck: true, canCancel: true });
  expect(step(all => DemoCheckouts.start(all, QUOTE, NOW))?.id).toBe(id);
  const paid = step(all => DemoCheckouts.check(all, id, NOW + 1));
  expect(paid).toMatchObject({ state: "recording", paid: true, canCancel: false, payment: { date: "2026-01-05" } });
  expect(() => DemoCheckouts.cancel(store().load(), id, NOW)).toThrow("has been paid");
  const sold = step(all => DemoCheckouts.check(all, id, NOW + 2));
  expect(sold).toMatchObject({ state: "completed", stateTitle: "Sale complete", invoicePaid: true, canCheck: false });
  expect(step(all => DemoCheckouts.start(all, QUOTE, NOW + 3))?.id).not.toBe(id);
  const { length } = store().load();
  const cancelled = step(all => DemoCheckouts.cancel(all, all[0]?.id ?? "", NOW + 4));
  expect([cancelled?.state, length]).toEqual(["cancelled", 2]);
  expect(() => DemoCheckouts.check([], id, NOW)).toThrow("no longer exists");
});

test("what is damaged in the file is left out, and a file that can't be written is no failure of the sale", () => {
  const storage = new FileStorage("", memoryFiles());
  const store = new DemoCheckoutStore(storage);
  storage.write("demo-checkouts-v1.json", { checkouts: [{ id: "c1" }, null, { id: "c2", charge: "5" }] });
  expect(store.load()).toMatchObject([{ id: "c2" }]);
  storage.write("demo-checkouts-v1.json", ["c1"]);
  expect(store.load()).toEqual([]);
  const replace = () => {
    throw new Error("The disk is full.");
  };
  vi.spyOn(console, "error").mockReturnValue();
  const full = new DemoCheckoutStore(new FileStorage("", { ...memoryFiles(), replace }));
  expect(full.save([])).toBe(false);
});
