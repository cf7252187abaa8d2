import { expect, test } from "vitest";
import { formBody, parseQueryItems, queryString } from "./query";

test("a query escapes what would end a value, and every byte beyond ASCII", () => {
  const items = [
    ["q", "B30 & W=2/3″"],
    ["phone", "+1 (614)"],
    ["q", "half a pair: \ud83d"],
  ] as const;
  const query = "q=B30%20%26%20W%3D2/3%E2%80%B3&phone=%2B1%20(614)&q=half%20a%20pair:%20%EF%BF%BD";
  expect(queryString(items)).toBe(query);
  expect(queryString(items, false)).toBe(query.replace("%2B", "+"));
});

test("a form is sorted and reads back as a form", () => {
  const values = { resource: "https://plandrel.example", code: "a+b/c=", Zone: "~ é*" };
  const body = formBody(values);
  expect(body).toBe("Zone=~%20%C3%A9%2A&code=a%2Bb%2Fc%3D&resource=https%3A%2F%2Fplandrel.example");
  expect(Object.fromEntries(new URLSearchParams(body))).toEqual(values);
});

test.each([
  { query: "", items: [] },
  {
    query: "code=a%20b&code=c",
    items: [
      { name: "code", value: "a b" },
      { name: "code", value: "c" },
    ],
  },
  { query: "error", items: [{ name: "error", value: null }] },
  {
    query: "iss=&a=b=c",
    items: [
      { name: "iss", value: "" },
      { name: "a", value: "b=c" },
    ],
  },
  {
    query: "a=1+2%4&b=%FF",
    items: [
      { name: "a", value: "1+2%4" },
      { name: "b", value: "%FF" },
    ],
  },
  {
    query: "&",
    items: [
      { name: "", value: null },
      { name: "", value: null },
    ],
  },
])("the items of $query", ({ query, items }) => expect(parseQueryItems(query)).toEqual(items));
