import { expect, test } from "vitest";
import { processorTime } from "../../../testing/computer/processorTime";
import { DraftLineReader } from "./draftLineReader";

const SINK = '{"action":"add","sku":"SB30_WS","quantity":1}';
const DRAWERS = '{"action":"set","sku":"DB12_WS","quantity":2}';

const NO_LINES = [
  "3",
  `[${SINK}]`,
  '{"action":"drop","sku":"B30_WS","quantity":1}',
  '{"action":"add","sku":" ","quantity":1}',
  ...['"1"', "1.5", "-2", "null"].map(quantity => `{"action":"add","sku":"B30_WS","quantity":${quantity}}`),
];

/** Lines found in the streamed pieces, such as "add 1 SB30_WS". */
function read(pieces: readonly string[]): readonly string[] {
  const reader = new DraftLineReader();
  const found = pieces.flatMap(piece => reader.push(piece));
  expect(reader.lines).toEqual(found);
  return found.map(({ action, quantity, sku }) => `${action} ${quantity} ${sku}`);
}

const BOTH = ["add 1 SB30_WS", "set 2 DB12_WS"];

test.each([
  ["lines before anything else", `{"lines":[${SINK},${DRAWERS}],"message":null}`, BOTH],
  ["lines after other lists", `{"assumptions":["a"],"questions":[${SINK}], "lines" : [ ${SINK} ,\n${DRAWERS}]}`, BOTH],
  [
    "nothing after the list has ended",
    `{"lines":[${SINK},${DRAWERS}],"suggestions":[${SINK}],"x":{"lines":[${SINK}]}}`,
    BOTH,
  ],
  ["nothing where only a text says lines", `{"message":"lines","then":[${SINK}],"x":["lines",[${SINK}]]}`, []],
  [
    "a line whole, whatever is in it",
    `{"lines":[{"reason":"a \\"}]\\\\","more":{"lines":[${SINK}]},${SINK.slice(1)},${DRAWERS}]}`,
    BOTH,
  ],
  ["on after what is no line", `{"lines":[${NO_LINES},{"sku":"B30" "quantity":1},${SINK},${DRAWERS}]}`, BOTH],
  ["nothing of an answer that is no object", `[${SINK}]`, []],
])("reads %s, wherever the text is cut", (_what, text, lines) => {
  for (let place = 0; place <= text.length; place += 1) {
    expect(read([text.slice(0, place), text.slice(place)])).toEqual(lines);
  }
  expect(read(text.split(""))).toEqual(lines);
});

test("a line comes with the piece that ends it, and says what the answer says", () => {
  const reader = new DraftLineReader();
  const text =
    '{"lines":[{"action":"add","sku":" B30_WS ","quantity":2.0,"area":"🪟 wall","reason":3,"source":"assumed"';
  expect(reader.push(text)).toEqual([]);
  const line = { action: "add", sku: "B30_WS", quantity: 2, area: "🪟 wall", reason: "", source: "assumed" };
  expect(reader.push("},")).toEqual([line]);
  expect(reader.push(SINK)).toMatchObject([{ source: "said", area: "" }]);
});

test("a long answer in small pieces costs no more than its length", () => {
  const reader = new DraftLineReader();
  const text = `{"message":"${"long ".repeat(40_000)}","lines":[${Array(2000).fill(SINK)}]}`;
  const pieces = text.match(/.{1,3}/g) ?? [];
  const start = processorTime();
  for (const piece of pieces) reader.push(piece);
  expect(processorTime() - start).toBeLessThan(1000);
  expect(reader.lines).toHaveLength(2000);
});
