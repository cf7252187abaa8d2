import { expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "../storage/persistence";
import { LegacyPaymentLinks } from "./legacyPaymentLinks";

const UNREADABLE = { quoteNumber: "", retainerNumber: "", invoiceNumber: "", waitingForPayment: true };

test("unfinished links are listed, and what can't be read too", () => {
  const storage = new FileStorage("", memoryFiles());
  const folder = "payment-links/com-700000001";
  const quote = { number: "QT-7", currencyCode: "CAD" };
  storage.write(`${folder}/link-b.json`, {
    phase: "awaitingPayment",
    amount: dec("1600"),
    quote,
    invoice: { number: "INV-1" },
  });
  storage.write(`${folder}/link-a.json`, { amount: "12.5", quote: "QT-8", retainer: { number: 9 } });
  storage.write(`${folder}/link-c.json`, { phase: "recorded", amount: dec("5") });
  storage.writeBytes(`${folder}/link-d.json`, new TextEncoder().encode('{"phase":'));
  storage.write(`${folder}/notes.json`, {});
  storage.write("payment-links/eu-700000001/link-e.json", {});
  expect(new LegacyPaymentLinks(storage).unfinished("700000001", "com")).toEqual([
    { id: "a", quoteNumber: "", retainerNumber: "", invoiceNumber: "", amount: "$12.50", waitingForPayment: false },
    {
      id: "b",
      quoteNumber: "QT-7",
      retainerNumber: "",
      invoiceNumber: "INV-1",
      amount: "CA$1,600.00",
      waitingForPayment: true,
    },
    { id: "d", ...UNREADABLE, amount: "link-d.json" },
  ]);
});

test("a folder that can't be listed is told, a missing one has no links", () => {
  const list = () => {
    throw new Error("access denied");
  };
  const locked = new LegacyPaymentLinks(new FileStorage("data", { ...memoryFiles(), list }));
  const amount =
    "The payment links folder data/payment-links/eu-1 couldn’t be read (access denied), so any link in it is not listed here.";
  expect(locked.unfinished("1", "eu")).toEqual([{ id: "folder", ...UNREADABLE, amount }]);
  expect(locked.unfinished("../1", "eu")).toEqual([]);
  expect(new LegacyPaymentLinks(new FileStorage("", memoryFiles())).unfinished("1", "eu")).toEqual([]);
});
