/*
 * Checks which JSON commands are accepted, what they are read as, how they are summed up for the
 * user, and how a batch of them is read. A single command is either read completely or refused as
 * null. A batch is more lenient: it drops the entries that are not whole and keeps the others.
 * Commands are written as JSON text without the outer braces, which the tests add.
 */
import { expect, test } from "vitest";
import { dec } from "../values/decimal";
import { parseJSON, parseJSONObject } from "../values/json";
import { chatGPTCommand } from "./chatGPTCommand";
import { commandSummary } from "./commandSummary";
import { commandBatch } from "./sentCommand";

/**
 * The ID comes back as the handle of the row that is opened or acted on; the title does not appear
 * in the result.
 */
const AT = '"expect":{"id":"a1-_","title":"Base cabinet"}';
const LINE_AT = '"line":500,"expectLine":{"id":"a1","title":""}';
/**
 * A show command that is read has all of these members, with null for those that were not given.
 * The cases below override only what they set.
 */
const NOTHING = { kind: "show", mode: null, search: null, open: null, step: null, quote: null };

// Search text is trimmed, and its inner white space, including the no-break space, becomes one
// space. A search of spaces only is not ignored but clears the search. If a command does several
// things, the summary names one: the search rather than the opened result, and the quote rather
// than the mode.
test.each([
  { command: '"kind":"state"', is: { kind: "state" }, summary: null },
  {
    command: '"kind":"show","mode":"salesOrders"',
    is: { ...NOTHING, mode: "salesOrders" },
    summary: "Showed sales orders",
  },
  {
    command: '"kind":"show","mode":"customers","search":" ann\u00a0 smith","open":3.0',
    is: { ...NOTHING, mode: "customers", search: "ann smith", open: { number: 3, handle: null } },
    summary: 'Searched for "ann smith"',
  },
  {
    command: `"kind":"show","open":5000,${AT}`,
    is: { ...NOTHING, open: { number: 5000, handle: "a1-_" } },
    summary: "Opened result 5000",
  },
  { command: '"kind":"show","search":" "', is: { ...NOTHING, search: "" }, summary: "Cleared the search" },
  { command: '"kind":"show","step":"next"', is: { ...NOTHING, step: "next" }, summary: "Next result" },
  {
    command: '"kind":"show","mode":"items","quote":true',
    is: { ...NOTHING, mode: "items", quote: true },
    summary: "Showed the quote",
  },
  {
    command: '"kind":"show","mode":"quotes","quote":false',
    is: { ...NOTHING, mode: "quotes", quote: false },
    summary: "Hid the quote",
  },
  {
    command: '"kind":"act","action":"add"',
    is: { kind: "add", row: null, quantity: dec("1") },
    summary: "Added to the quote",
  },
  {
    command: `"kind":"act","action":"add","row":1,${AT},"quantity":"999999.9999"`,
    is: { kind: "add", row: { number: 1, handle: "a1-_" }, quantity: dec("999999.9999") },
    summary: "Added to the quote",
  },
  {
    command: `"kind":"act","action":"quantity",${LINE_AT},"quantity":"0.5"`,
    is: { kind: "quantity", line: { number: 500, handle: "a1" }, quantity: dec("0.5") },
    summary: "Changed a quantity",
  },
  {
    command: `"kind":"act","action":"remove",${LINE_AT}`,
    is: { kind: "remove", line: { number: 500, handle: "a1" } },
    summary: "Removed a quote line",
  },
  {
    command: '"kind":"act","action":"customer"',
    is: { kind: "customer", row: null },
    summary: "Chose the quote's customer",
  },
])("$command is a command", ({ command, is, summary }) => {
  // Parsing real text lets a case contain 3.0, which is accepted as the whole number 3.
  const read = chatGPTCommand(parseJSON(`{${command}}`));
  expect(read).toEqual(is);
  expect(read && commandSummary(read)).toBe(summary);
});

// These cases mark the limits: results run from 1 to 5000, and a result number and its expected
// item must come together. An unknown member refuses the command, as does an explicit null for the
// mode. A quantity must be text, above zero, without sign, exponent or leading zeros, so
// 999999.9999 passes above while 1000000 and 1.00001 fail here.
test.each([
  ...['"kind":"clear"', '"mode":"items"', '"kind":"state","mode":"items"', '"kind":"show"', `"kind":"show",${AT}`],
  ...['"kind":"show","open":1', `"kind":"show","open":0,${AT}`, `"kind":"show","open":5001,${AT}`],
  ...[`"kind":"show","open":2.5,${AT}`, `"kind":"show","open":"1",${AT}`, `"kind":"show","open":1,"step":"next",${AT}`],
  ...['"kind":"show","quote":true,"step":"next"', '"kind":"show","quote":true,"mode":"customers"'],
  ...['"kind":"show","mode":null', '"kind":"show","mode":"settings"', '"kind":"show","mode":"items","__proto__":{}'],
  ...[
    '"kind":"show","search":"a\\tb"',
    '"kind":"show","search":"a\\u200db"',
    `"kind":"show","search":"${"a".repeat(201)}"`,
  ],
  ...['"kind":"show","open":1,"expect":{"id":"a1"}', '"kind":"show","open":1,"expect":{"id":"a.1","title":""}'],
  ...['"kind":"show","open":1,"expect":{"id":"a1","title":"","sku":""}', '"kind":"act","action":"create"'],
  ...[
    `"kind":"act","action":"add",${AT}`,
    '"kind":"act","action":"add","row":1',
    `"kind":"act","action":"add",${LINE_AT}`,
  ],
  ...[`"kind":"act","action":"quantity",${LINE_AT}`, `"kind":"act","action":"remove",${LINE_AT},"quantity":"1"`],
  ...['"kind":"act","action":"customer","quantity":"1"', '"kind":"act","action":"add","quantity":2'],
  ...["0", "0.00", "02", "1.", ".5", "1.00001", "1000000", "-1", "+1", "1e3", "1,000", " 1"].map(
    quantity => `"kind":"act","action":"add","quantity":"${quantity}"`,
  ),
])("%s is none", command => expect(chatGPTCommand(parseJSON(`{${command}}`))).toBeNull());

const DIGEST = "0123456789abcdefghij-_";
const sent = (seq: number, members: string) => `{"seq":${seq},"by":"Sam",${members}}`;
const STATE = '"command":{"kind":"state"}';
const ADD = '"command":{"kind":"act","action":"add"}';

// Commands come back sorted by number, whatever their order in the answer. Number 5 differs from 4
// only in lacking a request, so an action needs one, whereas a state command does without. A
// malformed request drops number 6 altogether.
test("a batch has the commands that are whole, in their order", () => {
  const commands = [
    ...[sent(4, `${ADD},"request":"${DIGEST}"`), sent(2, STATE), sent(5, ADD), sent(6, `${STATE},"request":"short"`)],
    ...[sent(7, '"command":{"kind":"clear"}'), '{"seq":8}', "null", `{"seq":3,"by":"${"x".repeat(79)}🚪",${STATE}}`],
  ];
  const batch = commandBatch(parseJSONObject(`{"commands":[${commands.join(",")}],"seq":9}`));
  // The last number is the answer's own seq, not the highest number among the commands, which is 8
  // here.
  expect(batch?.last).toBe(9);
  // The name of 79 letters and an emoji is 81 UTF-16 units long. It is shortened without leaving
  // half of the emoji's surrogate pair behind.
  expect(batch?.commands.map(({ number, by, request }) => [number, by, request])).toEqual([
    [2, "Sam", null],
    [3, "x".repeat(79), null],
    [4, "Sam", DIGEST],
  ]);
});

// Without a list of commands and a whole number as seq, the entire answer is refused instead of
// being read as an empty batch.
test.each(["{}", '{"commands":{},"seq":1}', '{"commands":[],"seq":"1"}', '{"commands":[],"seq":1.5}'])(
  "%s is no batch",
  answer => expect(commandBatch(parseJSONObject(answer))).toBeNull(),
);
