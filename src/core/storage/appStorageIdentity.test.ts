/*
 * Checks which data folder a bundle ID leads to, by passing the result of `previewNumber` on to
 * `directory`.
 */
import { expect, test } from "vitest";
import { AppStorageIdentity } from "./appStorageIdentity";

// Without a number of digits alone, starting with 1 to 9, the ID counts as no preview.
test.each([
  { bundleID: "com.quorvel.tessan", directory: "QuorvelTessan" },
  { bundleID: "com.quorvel.tessan.preview.pr223", directory: "QuorvelTessan-PR-223" },
  { bundleID: "com.quorvel.tessan.preview.pr", directory: "QuorvelTessan" },
  { bundleID: "com.quorvel.tessan.preview.pr0223", directory: "QuorvelTessan" },
  { bundleID: "com.quorvel.tessan.preview.pr22a", directory: "QuorvelTessan" },
])("$bundleID keeps its data in $directory", ({ bundleID, directory }) =>
  expect(AppStorageIdentity.directory(AppStorageIdentity.previewNumber(bundleID))).toBe(directory),
);
