/*
 * Runs the store against real files in a temporary folder, so that what counts is what ends up on
 * disk. A second store over the same folder stands for a restart, since it can only know what the
 * first one wrote. Damage is written straight into the file, and a failing disk is imitated by
 * replacing one function of `nodeFiles`. Organization "7" is the one under test, while "8" shows
 * whether others are affected.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type SquareHold, squareHold } from "../../core/squareSales/hold/squareHold";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import type { SquareRequest } from "../../core/squareSales/hold/squareRequest";
import { nodeFiles } from "../../main/storage/nodeFiles";
import type { Files } from "../storage/files";
import { PREVIOUS } from "../storage/keptFiles";
import { FileStorage } from "../storage/persistence";
import { SquareHoldStore } from "./squareHoldStore";

const FILE = "square-holds-v2.json";
const KEY = "0b6a6e9e-6f0b-4d0e-9a56-0f3c0b8f7a11";
const REQUEST: SquareRequest = {
  ...{ operationKey: KEY, expected: { version: "7", state: "unclaimed" }, reason: "", booksRecord: "" },
  ...{ allowMatched: false, customerID: "201", target: { kind: "invoice", id: "501", number: "INV-501" } },
};
/**
 * Saved form of `claim("pay-1")`: `madeAt` becomes `at`, and a hold without an action belongs to
 * the list "sales".
 */
const CLAIM = { key: "pay-1", list: "sales", at: 1000, request: REQUEST, state: "unknown" };
const OTHERS = { "8": { operations: true, holds: [CLAIM] } };

let storage: FileStorage;
beforeEach(() => {
  storage = new FileStorage(mkdtempSync(join(tmpdir(), "holds-")), nodeFiles);
  vi.spyOn(console, "error").mockReturnValue();
});
afterEach(() => rmSync(storage.root, { recursive: true }));

const claim = (key: string, changes: Partial<SquareHold> = {}) =>
  squareHold({ key, action: null, subject: null, madeAt: 1000, request: REQUEST }, changes);
const holding = (...holds: readonly SquareHold[]) => holds.reduce(SquareHolds.with, SquareHolds.none);
/**
 * Reads through a new store each time, so nothing kept in memory can hide a failed write. Null
 * means unreadable, while an empty object means that nothing is held.
 */
const held = (folder = storage) => {
  const holds = new SquareHoldStore(folder).read("7");
  return holds && Object.fromEntries(Array.from(holds.byKey.values(), ({ key, state }) => [key, state]));
};

test("holds outlast a restart, and one that was on its way has an unknown outcome", async () => {
  const action = { key: "i1", action: "undo_claim", subject: "pay-9", madeAt: 2000 } as const;
  // Without a request, a hold is saved with an `outcome` instead of a `state`. Here "unconfirmed"
  // is written as the outcome "confirmed", and reads back as "unconfirmed".
  const legacy = squareHold({ ...action, request: null }, { state: "unconfirmed" });
  expect(await new SquareHoldStore(storage).save("8", holding(claim("pay-8")))).toBe(true);
  const holds = { ...holding(legacy, claim("pay-1")), operations: true };
  expect(await new SquareHoldStore(storage).save("7", holds)).toBe(true);
  expect(held()).toEqual({ "pay-1": "unknown", i1: "unconfirmed" });
  expect(storage.readCopy(FILE)).toMatchObject({
    "7": {
      operations: true,
      holds: [
        { key: "i1", list: "review", at: 2000, action: "undo_claim", subject: "pay-9", outcome: "confirmed" },
        CLAIM,
      ],
    },
  });
  // Saving no holds removes the organization's entry instead of leaving an empty one.
  expect(await new SquareHoldStore(storage).save("7", SquareHolds.none)).toBe(true);
  expect(Object.keys(storage.readCopy(FILE) as object)).toEqual(["8"]);
});

test.each(['{"8":', "[]", "null", '{"7":"\xff"}'])("a file of %j blocks everybody, and stays as it is", async text => {
  // Writes one byte per character, so "\xff" becomes the single byte 255, which isn't valid UTF-8.
  // Writing it as text would encode it as two valid bytes.
  const bytes = Uint8Array.from(text, character => character.charCodeAt(0));
  storage.writeBytes(FILE, bytes);
  expect(held()).toBeNull();
  expect(await new SquareHoldStore(storage).save("7", holding(claim("pay-1")))).toBe(false);
  expect(new Uint8Array(storage.readBytes(FILE) ?? [])).toEqual(bytes);
});

test.each([
  { what: "a flag that is a text", entry: { operations: true, legacy: "yes", holds: [] } },
  { what: "no holds", entry: { operations: true } },
  { what: "a hold without a key", entry: held7({ key: "" }) },
  { what: "a claim with a review action", entry: held7({ action: "claim" }) },
  { what: "an action that isn't known", entry: held7({ list: "review", action: "refund" }) },
  { what: "a state that isn't known", entry: held7({ state: "toString" }) },
  { what: "an outcome beside a request", entry: held7({ outcome: "unknown" }) },
  { what: "a state without a request", entry: held7({ request: undefined }) },
  { what: "a request for no customer that can be read", entry: held7({ request: { ...REQUEST, customerID: 201 } }) },
  { what: "a key that is none", entry: held7({ request: { ...REQUEST, operationKey: "1" } }) },
  { what: "more than is known to expect", entry: held7({ request: { ...REQUEST, expected: { amount: 5 } } }) },
])("$what blocks its own organization, and is carried on", async ({ entry }) => {
  storage.write(FILE, { "7": entry, ...OTHERS });
  // Taken from the file rather than from `entry`, because JSON drops fields that are undefined,
  // such as the missing request.
  const before = storage.readCopy(FILE) as { readonly "7": unknown };
  const store = new SquareHoldStore(storage);
  expect([store.read("7"), await store.save("7", holding(claim("pay-2")))]).toEqual([null, false]);
  // Emptying "8" rewrites the file, which must carry the unreadable entry of "7" along unchanged.
  expect(await store.save("8", SquareHolds.none)).toBe(true);
  expect(storage.readCopy(FILE)).toEqual({ "7": before["7"] });
});

test("what can't be confirmed isn't saved, and a hold in either file is held", async () => {
  let answers = true;
  const flush: Files["flush"] = path => {
    if (!answers) throw new Error("The device doesn't answer.");
    nodeFiles.flush(path);
  };
  const store = new SquareHoldStore(new FileStorage(storage.root, { ...nodeFiles, flush }));
  expect(await store.save("7", holding(claim("pay-1", { state: "pending" })))).toBe(true);
  answers = false;
  expect(await store.save("7", holding(claim("pay-2")))).toBe(false);
  // The failed save has still replaced the file, which now holds "pay-2". The previous version
  // still holds "pay-1", and reading merges both, so neither request is forgotten.
  expect(held()).toEqual({ "pay-1": "pending", "pay-2": "unknown" });
  expect(await store.save("7", SquareHolds.none)).toBe(false);
  // "pay-2" was only in the replaced file. "pay-1" stays held through the previous version until a
  // save is confirmed.
  expect(held()).toEqual({ "pay-1": "pending" });
  answers = true;
  expect(await store.save("7", SquareHolds.none)).toBe(true);
  expect(held()).toEqual({});
});

test("a damaged copy from before blocks its organization, and is kept once", async () => {
  const damaged = { operations: true, holds: [{ key: "pay-3" }] };
  storage.write(FILE, { "7": { operations: true, holds: [CLAIM] } });
  storage.write(FILE + PREVIOUS, { "7": damaged });
  const flush = () => {
    throw new Error("The device doesn't answer.");
  };
  const store = new SquareHoldStore(new FileStorage(storage.root, { ...nodeFiles, flush }));
  // As no flush succeeds, the previous version remains and is merged again by the second save. The
  // damaged copy must not be added twice.
  for (const key of ["pay-1", "pay-2"]) await store.save("8", holding(claim(key)));
  expect(held()).toBeNull();
  expect(storage.readCopy(FILE)).toMatchObject({ "7": { unreadable: [{ holds: [CLAIM] }, damaged] } });
});

test("a full disk leaves the file as it was", async () => {
  expect(await new SquareHoldStore(storage).save("7", holding(claim("pay-1")))).toBe(true);
  const replace = () => {
    throw new Error("The disk is full.");
  };
  // Only the replacing step fails here, so the old file is still in place when `held` reads it
  // through the working storage.
  const full = new SquareHoldStore(new FileStorage(storage.root, { ...nodeFiles, replace }));
  expect(await full.save("7", SquareHolds.none)).toBe(false);
  expect(held()).toEqual({ "pay-1": "unknown" });
});

/** Valid saved entry, except for these changes to its hold. */
function held7(changes: object): object {
  // The changes come last so that they override the valid fields. `test.each` calls this while the
  // file loads, which works because function declarations are hoisted, but `CLAIM` must be defined
  // before that call.
  return { operations: true, holds: [{ ...CLAIM, ...changes }] };
}
