import { expect, test, vi } from "vitest";
import { sender } from "./bridge";

test("a window's views send its intents, and nothing else compiles", () => {
  const sent = vi.fn();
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
