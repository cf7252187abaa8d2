import { beforeEach, expect, test, vi } from "vitest";
import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import { dec } from "../../core/values/decimal";
import { heldFiles } from "../../testing/computer/heldFiles";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { DemoCheckoutStore } from "./demoCheckoutStore";

const FILE = "demo-checkouts-v1.json";
const NOW = Date.UTC(2026, 0, 5, 15);
const QUOTE = { id: "501", number: "QT-501", customer: "Ann Smith", total: dec("9007199254740993.01") };

beforeEach(() => void vi.spyOn(console, "error").mockReturnValue());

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
  const load = () => new DemoCheckoutStore(storage).load();
  storage.write(FILE, { checkouts: [{ id: "c1" }, null, { id: "c2", charge: "5" }] });
  expect(load()).toMatchObject([{ id: "c2" }]);
  storage.write(FILE, ["c1"]);
  expect(load()).toEqual([]);
  const replace = () => {
    throw new Error("The disk is full.");
  };
  const full = new DemoCheckoutStore(new FileStorage("", { ...memoryFiles(), replace }));
  expect([full.save([]), full.isSaved]).toEqual([false, false]);
});

test("a sale that begins while another program has the file comes on top of those in it", () => {
  const files = memoryFiles();
  const earlier = DemoCheckouts.start([], QUOTE, NOW);
  new DemoCheckoutStore(new FileStorage("", files)).save(earlier);
  let isHeld = true;
  const storage = new FileStorage(
    "",
    heldFiles(files, () => isHeld),
  );
  const store = new DemoCheckoutStore(storage);
  const begun = DemoCheckouts.start(store.load(), { ...QUOTE, id: "502" }, NOW);
  expect([store.save(begun), store.isSaved]).toEqual([false, false]);
  isHeld = false;
  storage.tryAgain();
  const all = [...begun, ...earlier];
  expect([store.isSaved, store.load()]).toEqual([true, all]);
  expect(new DemoCheckoutStore(new FileStorage("", files)).load()).toEqual(all);
});
