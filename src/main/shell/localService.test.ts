/*
 * Checks for which arguments localService() returns an address, returns null or throws.
 */
import { expect, test } from "vitest";
import { localService } from "./localService";

const STAND_IN = "http://127.0.0.1:39200";

// The slash after the port is dropped because only the origin is returned, and "link" is ignored
// because only the argument right after the flag counts.
test.each([
  { what: "nothing asked for", args: [], result: null },
  { what: "a stand-in", args: ["--service", `${STAND_IN}/`, "link"], result: STAND_IN },
  { what: "a stand-in, but an installed app", args: ["--service", STAND_IN], isPackaged: true, result: null },
])("$what: $result", ({ args, isPackaged = false, result }) => {
  expect(localService({ args, isPackaged })).toBe(result);
});

// "--login" is refused as well: whatever follows the flag is taken as the address, even another
// flag.
test.each(["http://service.example", "https://service.example:444", "--login", ""])(
  "a sign-in never goes to %o",
  address => {
    expect(() => localService({ args: ["--service", address], isPackaged: false })).toThrow("must be an HTTPS address");
  },
);
