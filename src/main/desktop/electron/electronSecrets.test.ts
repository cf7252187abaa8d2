import { readdirSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "../../../testing/stage";
import { secretBox } from "../secretBox";
import { type Keyring, openSecrets } from "./electronSecrets";

const keyringOf = (person: string | null): Keyring => {
  const { isAvailable, encrypt, decrypt } = secretBox(person);
  return {
    isAvailable: async () => isAvailable,
    encrypt: async text => encrypt(text),
    decrypt: async bytes => decrypt(bytes),
  };
};

test("what was saved is read by the next start, and by nobody else", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const folder = temporaryFolder();
  const anna = await openSecrets(folder, keyringOf("Anna"));
  const saved = anna.encrypt("hush");
  expect((await openSecrets(folder, keyringOf("Anna"))).decrypt(saved)).toBe("hush");

  const ben = await openSecrets(folder, keyringOf("Ben"));
  expect(() => ben.decrypt(saved)).toThrow();
  expect((await openSecrets(folder, keyringOf("Anna"))).decrypt(saved)).toBe("hush"); // Ben has saved nothing yet.
  const bens = ben.encrypt("mine");
  expect((await openSecrets(folder, keyringOf("Ben"))).decrypt(bens)).toBe("mine");
});

test("a computer that protects nothing gets no key", async () => {
  const folder = temporaryFolder();
  const box = await openSecrets(folder, keyringOf(null));
  expect([box.isAvailable, readdirSync(folder)]).toEqual([false, []]);
});
