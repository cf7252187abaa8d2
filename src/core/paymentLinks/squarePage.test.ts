import { expect, test } from "vitest";
import { MAKER } from "../maker";
import { squarePage } from "./squarePage";

test.each([
  ["https://squareup.com/pay-invoice/1", true],
  ["https://App.SquareUpSandbox.com?id=1", true],
  ["http://squareup.com/pay-invoice/1", false],
  ["https://notsquareup.com/pay-invoice/1", false],
  ["https://squareup.com.example/pay-invoice/1", false],
  ["https://squareup.com@pay.example/1", false],
  ["https://pay.example/squareup.com/1", false],
  ["https://squareup.com\\@pay.example/1", false],
  [`${MAKER.service}/pay-invoice`, false],
  ["http://127.0.0.1:4000/pay-invoice", false],
  [null, false],
])("a customer may be sent to %s: %s", (address, isAllowed) => {
  expect(squarePage(address, MAKER.service)).toBe(isAllowed ? address : null);
});

test.each([
  ["http://127.0.0.1:4000/pay-invoice", true],
  ["http://127.0.0.1:4000@pay.example/", false],
  ["http://127.0.0.1:40001/pay-invoice", false],
])("with a service on this computer, to %s: %s", (address, isAllowed) => {
  expect(squarePage(address, "http://127.0.0.1:4000")).toBe(isAllowed ? address : null);
});
