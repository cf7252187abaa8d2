/*
 * Checks the keys that messages are saved under and the names that targets have in sentences.
 */
import { expect, test } from "vitest";
import { MessageTarget } from "./messageTarget";

// Quotes are keyed as "quote", other documents by their kind as it stands. A payment link uses its
// own ID 9, not the 7 of its quote.
test.each<{ target: MessageTarget; key: string; title: string }>([
  {
    target: { kind: "document", documentKind: "quotes", id: "7", number: "QT-7" },
    key: "quote:7",
    title: "quote QT-7",
  },
  {
    target: { kind: "document", documentKind: "retainerInvoices", id: "7", number: "RET-7" },
    key: "retainerInvoices:7",
    title: "retainer invoice RET-7",
  },
  {
    target: { kind: "paymentLink", id: "9", estimateID: "7", number: "QT-7" },
    key: "link:9",
    title: "payment link for quote QT-7",
  },
])("a $title is kept under $key", ({ target, key, title }) =>
  expect([MessageTarget.key(target), MessageTarget.title(target)]).toEqual([key, title]),
);
