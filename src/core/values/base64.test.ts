import { expect, test } from "vitest";
import { base64, base64url, fromBase64url } from "./base64";

test.each([0, 1, 2, 3, 4, 1000])("%i bytes are written as the platform does, and read back", length => {
  const bytes = Uint8Array.from({ length }, (_, place) => (place * 167) ^ (place >> 3));
  expect(base64url(bytes)).toBe(Buffer.from(bytes).toString("base64url"));
  expect(base64(bytes)).toBe(Buffer.from(bytes).toString("base64"));
  expect(fromBase64url(base64url(bytes))).toEqual(bytes);
});

test.each(["YWJjZ", "YQ==", "a+b/", "YW J", "YWJj\n", "YWé"])("%j is no text of base64url", text => {
  expect(fromBase64url(text)).toBeNull();
});
