/*
 * Checks how the key for saved secrets survives restarts, a change of user, a locked file and a
 * computer without working encryption. Each call of `openSecrets` on the same folder stands for
 * one start of the app, and the key file in that folder is all that the starts share.
 */
import { readdirSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { HeldFile } from "../../../app/storage/files";
import { heldFiles } from "../../../testing/computer/heldFiles";
import { temporaryFolder } from "../../../testing/computer/stage";
import { nodeFiles } from "../../storage/nodeFiles";
import { secretBox } from "../secretBox";
import { type Keyring, openSecrets } from "./electronSecrets";

/**
 * Uses a `secretBox` with the person's name as its key, so what one person's keyring encrypts,
 * another's can't decrypt. With null the keyring isn't available.
 */
const keyringOf = (person: string | null): Keyring => {
  const { isAvailable, encrypt, decrypt } = secretBox(person);
  return {
    isAvailable: async () => isAvailable,
    encrypt: async text => encrypt(text),
    decrypt: async bytes => decrypt(bytes),
  };
};

test("what was saved is read by the next start, and by nobody else", async () => {
  // Ben's start logs that it can't read Anna's key.
  vi.spyOn(console, "error").mockReturnValue();
  const folder = temporaryFolder();
  const anna = await openSecrets(folder, keyringOf("Anna"));
  const saved = anna.encrypt("hush");
  expect((await openSecrets(folder, keyringOf("Anna"))).decrypt(saved)).toBe("hush");

  const ben = await openSecrets(folder, keyringOf("Ben"));
  expect(() => ben.decrypt(saved)).toThrow();
  expect((await openSecrets(folder, keyringOf("Anna"))).decrypt(saved)).toBe("hush"); // Ben hasn't saved anything yet, so Anna's key is still there.
  // The first `encrypt` writes Ben's new key over Anna's, so the order of these steps matters.
  const bens = ben.encrypt("mine");
  expect((await openSecrets(folder, keyringOf("Ben"))).decrypt(bens)).toBe("mine");
});

test("a key that another program has is never replaced, and is used once that lets go of it", async () => {
  const folder = temporaryFolder();
  let isHeld = false;
  const files = heldFiles(nodeFiles, () => isHeld);
  const saved = (await openSecrets(folder, keyringOf("Anna"), files)).encrypt("hush");
  isHeld = true;
  const box = await openSecrets(folder, keyringOf("Anna"), files);
  expect(() => box.encrypt("mine")).toThrow(HeldFile);
  isHeld = false;
  // The file is free again, but this call still throws: it only starts another attempt to read the
  // key and doesn't wait for it.
  expect(() => box.decrypt(saved)).toThrow(HeldFile);
  // Lets that attempt finish, because `setImmediate` runs after the pending promises.
  await new Promise(setImmediate);
  expect(box.decrypt(saved)).toBe("hush");
});

/**
 * Makes a new rejected promise for each call, so none is rejected before someone handles it.
 */
const fails = () => Promise.reject(new Error("No key"));

test.each([
  { what: "protects nothing", keyring: keyringOf(null) },
  { what: "can't say whether it protects anything", keyring: { ...keyringOf("Anna"), isAvailable: fails } },
  { what: "fails to protect the key", keyring: { ...keyringOf("Anna"), encrypt: fails } },
])("on a computer that $what the app starts, and saves no key", async ({ keyring }) => {
  vi.spyOn(console, "error").mockReturnValue();
  const folder = temporaryFolder();
  const box = await openSecrets(folder, keyring);
  expect([box.isAvailable, readdirSync(folder)]).toEqual([false, []]);
});
