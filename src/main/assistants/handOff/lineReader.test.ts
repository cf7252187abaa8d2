/*
 * Feeds a `LineReader` with "data" events on a socket that is never connected, so that each test
 * decides how the bytes are cut.
 */
import { Socket } from "node:net";
import { expect, test } from "vitest";
import { processorTime } from "../../../testing/computer/processorTime";
import { LineReader } from "./lineReader";

function reading(): { socket: Socket; lines: LineReader } {
  const socket = new Socket();
  return { socket, lines: new LineReader(socket, 60_000) };
}

test("lines come whole, however they were cut, and also after the connection has ended", async () => {
  const { socket, lines } = reading();
  // "é" arrives as two halves and counts as two bytes, so "é 1" just fits the limit of 4. "dr" has
  // no line break and is never returned.
  for (const byte of Buffer.from("é 1\nzwei\ndr")) socket.emit("data", Buffer.of(byte));
  socket.destroy();
  expect([await lines.next(4), await lines.next(4)]).toEqual(["é 1", "zwei"]);
  await expect(lines.next(4)).rejects.toThrow("closed");
});

test("a line that comes byte by byte doesn't hold up the app", async () => {
  const { socket, lines } = reading();
  const line = lines.next(1_000_000);
  const byte = Buffer.from("x");
  const before = processorTime();
  // Searching all held text at each byte would take about 500 billion steps.
  for (let count = 0; count < 1_000_000; count += 1) socket.emit("data", byte);
  socket.emit("data", Buffer.from("\n"));
  expect(await line).toHaveLength(1_000_000);
  expect(processorTime() - before).toBeLessThan(5_000);
  socket.destroy();
});
