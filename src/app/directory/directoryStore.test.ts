/*
 * Checks that clearing the store still deletes the other files when one file and the folder itself
 * can't be removed, and that the failure is reported.
 */
import { expect, test, vi } from "vitest";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { DIRECTORIES, DirectoryStore } from "./directoryStore";

test("all that can be removed is, though another program has one of the files", async () => {
  const files = memoryFiles();
  const storage = new FileStorage("", files);
  for (const name of ["customers", "invoices", "quotes"]) storage.write(`${DIRECTORIES}/${name}-v1.jsonl`, {});
  // Taken before the spy replaces it, because calling `files.remove` inside the mock would call
  // the mock again.
  const { remove } = files;
  vi.spyOn(files, "remove").mockImplementation(path => {
    // The folder has to fail too: `clear` passes on the error from removing it, after trying each
    // file.
    if (path === DIRECTORIES || path.includes("customers")) throw new Error("It is in use.");
    remove(path);
  });
  const logged = vi.spyOn(console, "error").mockReturnValue();
  expect(() => new DirectoryStore(storage).clear()).toThrow("could not be removed from this computer. It is in use.");
  expect(storage.list(DIRECTORIES)).toEqual(["customers-v1.jsonl"]);
  logged.mockRestore();
});
