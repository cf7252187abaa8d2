import { setImmediate as settled } from "node:timers/promises";
import { expect, test } from "vitest";
import { PhotoCache, type PhotoResult } from "./photoCache";

const PICTURE = "data:image/png;base64,AAAA";

/** A cache whose requests wait until the test replies. */
function heldCache() {
  const asked: string[] = [];
  const replies: ((answer: unknown) => void)[] = [];
  const cache = new PhotoCache(
    sku => {
      asked.push(sku);
      return new Promise(resolve => replies.push(resolve));
    },
    async () => true,
  );
  return {
    cache,
    asked,
    wish(sku: string, { version = 1, urgent = false } = {}) {
      const received: PhotoResult[] = [];
      return { received, withdraw: cache.photo({ sku, version, urgent, receive: result => received.push(result) }) };
    },
    async reply(place: number, answer: () => unknown) {
      await settled();
      replies[place]?.(answer());
      await settled();
    },
  };
}

test.each([
  { what: "a picture", answer: () => ({ url: PICTURE }), url: PICTURE, final: true },
  { what: "none", answer: () => ({ none: true }), url: null, final: true },
  { what: "later", answer: () => ({ retry: true }), url: null, final: false },
  { what: "another address", answer: () => ({ url: "https://evil.example/a.png" }), url: null, final: false },
  { what: "a failure", answer: () => Promise.reject(new Error("Gone.")), url: null, final: false },
])("all who wish for a SKU share the answer $what, which is kept: $final", async ({ answer, url, final }) => {
  const { asked, wish, reply } = heldCache();
  const wishes = [wish("B30"), wish("B30")];
  await reply(0, answer);
  expect(wishes.flatMap(({ received }) => received)).toEqual([
    { url, final },
    { url, final },
  ]);
  wish("B30");
  await settled();
  expect(asked).toHaveLength(final ? 1 : 2);
});

test("four are asked for at a time: the urgent one first, then in order, and none that was taken back", async () => {
  const { asked, wish, reply } = heldCache();
  const [first, , , gone] = [..."ABCDEF"].map(sku => wish(sku));
  wish("selected", { urgent: true });
  await settled();
  expect(asked).toEqual(["selected", "A", "B", "C"]);

  first?.withdraw();
  gone?.withdraw();
  wish("F", { urgent: true });
  await reply(0, () => Promise.reject(new Error("Gone.")));
  expect(asked.slice(4)).toEqual(["F"]);
  await reply(1, () => ({ url: PICTURE }));
  expect(asked.slice(4)).toEqual(["F", "E"]);
  expect(first?.received).toEqual([]);
});

test("nothing of an earlier list counts under a new one", async () => {
  const { cache, asked, wish, reply } = heldCache();
  wish("known");
  wish("late");
  await reply(0, () => ({ url: PICTURE }));
  expect([cache.peek("known", 1), cache.peek("known", 2)]).toEqual([PICTURE, null]);

  const late = wish("late", { version: 2 });
  wish("known", { version: 2 });
  await reply(1, () => ({ none: true }));
  await reply(2, () => ({ url: PICTURE }));
  expect(asked).toEqual(["known", "late", "late", "known"]);
  expect(late.received).toEqual([{ url: PICTURE, final: true }]);
});
