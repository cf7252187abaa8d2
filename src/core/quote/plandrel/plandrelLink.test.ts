import { expect, test } from "vitest";
import { line } from "../../../testing/records/quotes";
import { linkPayload } from "../../../testing/service/quote/plandrelPage";
import { dec } from "../../values/decimal";
import type { QuoteLine } from "../quoteLine";
import { type PlandrelLinkContext, plandrelLink } from "./plandrelLink";

const CONTEXT = { booksOrganizationID: "700123", customerID: "4500", booksQuote: { id: "4100", number: "QT-0042" } };

const fragment = (lines: readonly QuoteLine[], context?: PlandrelLinkContext) =>
  new URL(plandrelLink(lines, context).url).hash.slice(1);

const many = (count: number, changes: Partial<QuoteLine>) => Array.from({ length: count }, () => line(changes));

test("a link has the SKU, the description and the quantity, and no price", () => {
  expect(plandrelLink([line({ sku: "B24_WS", description: "Base 24 in", quantity: dec("2") })]).url).toBe(
    "https://plandrel.quorvel.example/#tessan-quote=%7B%22items%22%3A%5B%7B%22description%22%3A%22Base%2024%20in%22%2C%22quantity%22%3A2%2C%22sku%22%3A%22B24_WS%22%7D%5D%2C%22version%22%3A1%7D",
  );
});

test("the context comes first, and all keys in their order", () => {
  expect(decodeURIComponent(fragment([line({ quantity: dec("1.50") })], CONTEXT))).toBe(
    'tessan-quote={"booksOrganizationId":"700123","booksQuote":{"id":"4100","number":"QT-0042"},"customerId":"4500","items":[{"description":"Base cabinet","quantity":1.5,"sku":"B30"}],"version":1}',
  );
});

test("only letters, digits and four signs stay unescaped, and half a character breaks nothing", () => {
  expect(fragment([line({ sku: "-_.~!'()*#&+″\ud83d" })])).toContain(
    "%22-_.~%21%27%28%29%2A%23%26%2B%E2%80%B3%5Cud83d%22",
  );
});

test.each([
  { what: "is made one line", description: " Soft\r\n\tclose ", name: "Base", sent: "Soft close" },
  { what: "falls back on the name", description: " ", name: "  Wall   cabinet ", sent: "Wall cabinet" },
  { what: "is absent when there is none", description: "", name: "", sent: undefined },
  { what: "is cut", description: "a".repeat(1_200), name: "", sent: "a".repeat(1_000) },
  { what: "is cut between characters", description: `${"a".repeat(999)}e\u0301`, name: "", sent: "a".repeat(999) },
])("a description $what", ({ description, name, sent }) => {
  expect(linkPayload(plandrelLink([line({ description, name })]).url).items[0]?.description).toBe(sent);
});

test("lines without a usable SKU are left out, and with only such there is no link", () => {
  const unusable = ["", "   ", "x".repeat(201)].map(sku => line({ sku }));
  const { items } = plandrelLink([line({ sku: " B30 " }), ...unusable, line({ sku: "x".repeat(200) })]);
  expect(items.map(({ sku }) => sku)).toEqual(["B30", "x".repeat(200)]);
  expect(() => plandrelLink(unusable)).toThrow("Add an item with a SKU");
});

test.each<{ what: string; change: Partial<PlandrelLinkContext>; keys: string }>([
  { what: "a customer's ID that is none", change: { customerID: "12a" }, keys: "booksOrganizationId booksQuote" },
  {
    what: "a quote with too long a number",
    change: { booksQuote: { id: "1", number: "n".repeat(101) } },
    keys: "booksOrganizationId customerId",
  },
  {
    what: "an organization alone",
    change: { customerID: "1".repeat(31), booksQuote: { id: "", number: "" } },
    keys: "",
  },
  { what: "all without an organization", change: { booksOrganizationID: "demo" }, keys: "" },
])("the link drops $what", ({ change, keys }) => {
  const payload = linkPayload(plandrelLink([line()], { ...CONTEXT, ...change }).url);
  expect(Object.keys(payload).slice(0, -2).join(" ")).toBe(keys);
});

test("the descriptions go when the fragment would reach 60,000 characters", () => {
  const filling = (length: number) => [...many(56, { name: "a".repeat(980) }), line({ name: "a".repeat(length) })];
  const room = 60_000 - fragment(filling(1)).length;
  expect(fragment(filling(room))).toHaveLength(59_999);
  const { url, items } = plandrelLink(filling(room + 1));
  expect([linkPayload(url).items, items]).toEqual(Array(2).fill(Array(57).fill({ sku: "B30", quantity: 1 })));
});

test("500 lines make a link, unless their SKUs alone are too long, and 501 don't", () => {
  expect(plandrelLink([...many(500, {}), line({ sku: "" })]).items).toHaveLength(500);
  expect(() => plandrelLink(many(500, { sku: "x".repeat(100) }))).toThrow("too large");
  expect(() => plandrelLink(many(501, {}))).toThrow("too large");
});
