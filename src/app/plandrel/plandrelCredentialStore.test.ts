import { expect, test } from "vitest";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { secretBox } from "../../main/desktop/secretBox";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { PlandrelCredentialStore } from "./plandrelCredentialStore";

const FILE = "sign-in-v1.json";
const SIGN_IN: PlandrelConnection = {
  baseURL: "https://plandrel.example",
  refreshToken: "refresh",
  accessToken: "access",
  accessExpires: 1_700_000_000_000,
  payments: true,
  assistant: false,
  designs: true,
  salesOrders: false,
  zoho: true,
};

test("a sign-in is saved so that only the same user can read it", () => {
  const storage = new FileStorage("data", memoryFiles());
  new PlandrelCredentialStore(storage, secretBox("Anna")).save(SIGN_IN);
  expect(storage.readCopy(FILE)).toEqual({ sealed: expect.stringMatching(/^[\w+/]+=*$/) });
  expect(new PlandrelCredentialStore(storage, secretBox("Anna")).read()).toEqual(SIGN_IN);
  expect(() => new PlandrelCredentialStore(storage, secretBox("Ben")).read()).toThrow();
});

test.each([{ saved: {} }, { saved: { sealed: 1 } }, { saved: [] }])(
  "a damaged file is no sign-in: $saved",
  ({ saved }) => {
    const storage = new FileStorage("data", memoryFiles());
    storage.write(FILE, saved);
    expect(() => new PlandrelCredentialStore(storage, secretBox("Anna")).read()).toThrow(
      "The saved Plandrel sign-in is not in the expected format.",
    );
  },
);

test("a deleted sign-in stays nowhere, even after a save that was killed and one that could not be confirmed", () => {
  const files = memoryFiles();
  const flush = () => {
    throw new Error("The device doesn't answer.");
  };
  const storage = new FileStorage("data", { ...files, flush });
  const store = new PlandrelCredentialStore(storage, secretBox("Anna"));
  store.save(SIGN_IN);
  store.save({ ...SIGN_IN, refreshToken: "renewed" });
  storage.write(`${FILE}.tmp-41`, {});
  expect(storage.list("")).toHaveLength(3);
  store.delete();
  expect([store.read(), storage.list("")]).toEqual([null, []]);
});

test("where nothing can be protected, a sign-in is kept until the app quits and never written", () => {
  const storage = new FileStorage("data", memoryFiles());
  const protecting = new PlandrelCredentialStore(storage, secretBox("Anna"));
  protecting.save(SIGN_IN);
  const store = new PlandrelCredentialStore(storage, secretBox(null));
  const newer = { ...SIGN_IN, refreshToken: "newer" };
  store.save(newer);
  expect([store.read(), protecting.read(), storage.list("")]).toEqual([newer, null, []]);
  expect([store.warning, protecting.warning]).toEqual([
    "This computer can't protect a saved sign-in, so you will sign in again after Tessan quits.",
    null,
  ]);
});
