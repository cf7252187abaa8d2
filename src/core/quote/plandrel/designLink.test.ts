import { expect, test } from "vitest";
import { DesignLink } from "./designLink";

const DESIGN: DesignLink = { id: "k7Qe2", name: "Smith kitchen", cloud: true };

test.each(["", "..", "a/b", "a?b", "a#b", "a%2F", "a&b=c", "a b", "a\n", "é", "a".repeat(65)])(
  "%j is no design ID",
  id => expect(DesignLink.isDesignID(id)).toBe(false),
);

test("only a design in the cloud has a page", () => {
  expect(DesignLink.url(DESIGN)).toBe("https://plandrel.quorvel.example/designs/k7Qe2");
  expect(DesignLink.url({ ...DESIGN, cloud: false })).toBeNull();
});

test("the Plandrel's own quote is named by its number, if it has one", () => {
  const note = (number: string) => DesignLink.plandrelQuoteNote({ ...DESIGN, plandrelQuote: { id: "41", number } });
  expect(note("QT-0042")).toContain("already saved Books quote QT-0042 for");
  expect(note("")).toContain("already saved a Books quote for");
  expect(DesignLink.plandrelQuoteNote(DESIGN)).toBeNull();
});

test.each<[string, Partial<DesignLink>]>([
  ["Smith kitchen (Plandrel design k7Qe2)", {}],
  ["Smith kitchen (Plandrel local design k7Qe2)", { cloud: false }],
  ["A (Plandrel design other) (Plandrel design k7Qe2)", { name: "A (Plandrel design other)" }],
  [`A (Plandrel local design ${"_-".repeat(32)})`, { name: "A", id: "_-".repeat(32), cloud: false }],
])("a design is written and read as %s", (reference, changes) => {
  expect(DesignLink.booksReference({ ...DESIGN, ...changes })).toBe(reference);
  expect(DesignLink.fromBooksReference(reference)).toEqual({ ...DESIGN, ...changes });
});

test.each([
  { name: "n".repeat(150), kept: `${"n".repeat(10)}…` },
  { name: `n${"🏠".repeat(70)}`, kept: "n🏠🏠🏠🏠…" },
  { name: `e${"\u0301".repeat(149)}`, kept: "…" },
])("a long name gives way to the ID: $kept", ({ name, kept }) => {
  const design = { id: "7".repeat(64), name, cloud: false };
  const reference = DesignLink.booksReference(design);
  expect(reference.length).toBeLessThanOrEqual(100);
  expect(DesignLink.fromBooksReference(reference)).toEqual({ ...design, name: kept });
});

test.each(["", "PO 4471", "Plandrel design 2", "Smith (Plandrel design ../admin)", "Smith (Plandrel design 2) again"])(
  "the reference %j names no design",
  reference => expect(DesignLink.fromBooksReference(reference)).toBeNull(),
);
