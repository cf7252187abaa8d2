import { expect, test } from "vitest";
import { compact, normalizeDocument } from "./documentText";

test.each([
  { text: "INV-00042 / Café", words: "inv 00042 cafe", joined: "inv00042cafe" },
  { text: " - – ", words: "", joined: "" },
])("the words of $text", ({ text, words, joined }) =>
  expect([normalizeDocument(text), compact(text)]).toEqual([words, joined]),
);
