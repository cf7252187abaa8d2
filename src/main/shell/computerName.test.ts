/*
 * Passes computerName() readers that return padded, long or blank names or that throw, and checks
 * the resulting name.
 */
import { expect, test } from "vitest";
import { computerName } from "./computerName";

const unnamed = () => {
  throw new Error("The system has no name.");
};

// The emoji takes two UTF-16 units, the 80th and 81st, so the expected name ends before it and not
// with half a character.
test.each([
  { what: "as it is", read: () => " FRONT-DESK\n", name: "FRONT-DESK" },
  { what: "up to the last whole character", read: () => `${"x".repeat(79)}🪟PC`, name: "x".repeat(79) },
  { what: "in other words when it is blank", read: () => " ", name: "Windows PC" },
  { what: "in other words when nobody can tell", read: unnamed, name: "Windows PC" },
])("a computer is named $what", ({ read, name }) => expect(computerName(read)).toBe(name));
