/*
 * Checks that messages survive encoding and decoding, that values which can't be sent are refused,
 * and that a damaged message is rejected.
 */
import { expect, test } from "vitest";
import { decode, encode } from "./codec";

function afterTravel(message: unknown): unknown {
  const data = encode(message);
  // Decoding expects the bare buffer, as the socket delivers it, not the byte array that `encode`
  // returns.
  return decode(typeof data === "string" ? data : data.buffer);
}

test.each([
  { what: "plain data", message: { total: "1.50", lines: [1, null, true, { name: "ä" }] } },
  { what: "byte arrays", message: [new Uint8Array([1, 2]), { photo: new Uint8Array() }, new Uint8Array([3])] },
  { what: "values that JSON has no words for", message: [undefined, Number.NaN, { least: -Infinity }] },
])("$what arrive as they were", ({ message }) => expect(afterTravel(message)).toEqual(message));

test.each([
  { what: "a function", value: () => {} },
  { what: "an object with a class", value: new Date(0) },
  { what: "a big integer", value: 1n },
])("$what isn't sent in a changed form", ({ value }) => expect(() => encode({ value })).toThrow("value"));

test("a message changes nothing outside itself", () => {
  // The path leads through an inherited name, so decoding must throw before it could overwrite
  // `toString` for all objects.
  const head = new TextEncoder().encode('[{},[[["__proto__","toString"],"NaN"]]]');
  // The first four bytes hold the head's length, highest byte first. One byte is enough here
  // because the head is shorter than 256.
  const message = new Uint8Array([0, 0, 0, head.length, ...head]);
  expect(() => decode(message.buffer)).toThrow("damaged");
});
