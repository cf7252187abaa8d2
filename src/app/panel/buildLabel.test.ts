/*
 * Checks how a version and a commit become one label, including input with spaces, capitals or
 * missing parts.
 */
import { expect, test } from "vitest";
import { BuildLabel } from "./buildLabel";

// Six digits are too few for a commit, and "g" isn't hexadecimal, so both are left out.
test.each([
  { version: "1.2.0", revision: "0a1b2c3d4e5f60718293a4b5c6d7e8f901234567", label: "v1.2.0 · 0a1b2c3" },
  { version: " 1.2.0\t", revision: " 0A1B2C3 ", label: "v1.2.0 · 0a1b2c3" },
  { version: "1.2.0", revision: "0a1b2c", label: "v1.2.0" },
  { version: "1.2.0", revision: "0a1b2c3g", label: "v1.2.0" },
  { version: "  ", revision: "0a1b2c3", label: "0a1b2c3" },
  { version: null, revision: null, label: "dev" },
])("$version and $revision give $label", ({ version, revision, label }) =>
  expect(BuildLabel.make(version, revision)).toBe(label),
);
