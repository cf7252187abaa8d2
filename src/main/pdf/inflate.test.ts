/*
 * Compresses a known text with Node's zlib and checks that `inflate` restores it even from damaged
 * data, and returns null for other data or too small a limit.
 */
import { deflateSync } from "node:zlib";
import { expect, test } from "vitest";
import { inflate } from "./inflate";

const TEXT = "Base cabinet ".repeat(20);
const DATA = deflateSync(TEXT);

// The first limit is exactly the text's 260 bytes, so output may fill the limit completely.
// Cutting off five bytes removes the checksum and one byte of the compressed data.
test.each([
  { what: "sound", data: DATA, limit: TEXT.length },
  { what: "with a wrong checksum", data: Buffer.concat([DATA.subarray(0, -4), Buffer.alloc(4)]), limit: 1_000 },
  { what: "with other bytes behind it", data: Buffer.concat([DATA, Buffer.alloc(100_000, 1)]), limit: 1_000 },
  { what: "without its end", data: DATA.subarray(0, -5), limit: 1_000 },
])("data $what is inflated", ({ data, limit }) => {
  expect(Buffer.from(inflate(data, limit) ?? []).toString()).toBe(TEXT);
});

test.each([
  { what: "that would become too long", data: DATA, limit: TEXT.length - 1 },
  { what: "of another kind", data: Buffer.from(TEXT), limit: 1_000 },
  { what: "beyond the last room", data: DATA, limit: 0 },
])("data $what gives nothing", ({ data, limit }) => expect(inflate(data, limit)).toBeNull());
