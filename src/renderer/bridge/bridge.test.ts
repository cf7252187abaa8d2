import { expect, test, vi } from "vitest";
import { requester, sender } from "./bridge";

test("a window's views send its intents, and nothing else compiles", () => {
  const sent = vi.fn();
  // `sender` looks up the global `tessan` when a message is sent, so replacing it after the import
  // is enough.
  vi.stubGlobal("tessan", { send: sent });
  const send = sender<"panel">();
  send("setQuery", "b30");
  expect(sent.mock.calls).toEqual([["setQuery", "b30"]]);

  // @ts-expect-error
  send("setQueries", "b30");
  // @ts-expect-error
  send("setQuery", 30);
  // @ts-expect-error
  send("setQuery");
  // @ts-expect-error
  send("hideSearch", true);
});

test("a request gives the reply that its list promises", async () => {
  vi.stubGlobal("tessan", { invoke: async (...asked: unknown[]) => asked.join(" ") });
  const request = requester<{ findPhoto(sku: string): string }>();
  const reply: string = await request("findPhoto", "B30_WS");
  expect(reply).toBe("findPhoto B30_WS");

  // @ts-expect-error
  void request("findPhotos", "B30_WS");
  // @ts-expect-error
  void request("findPhoto", 30);
  // @ts-expect-error
  const count: number = await request("findPhoto", "B30_WS");
  // The reply is still a string at runtime, because the type `number` exists only for the
  // compiler.
  expect(count).toBe(reply);
});
