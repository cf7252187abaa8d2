import { expect, test } from "vitest";
import { item } from "../../../testing/items";
import { ItemReadLog } from "./itemReadLog";

const accept = (log: ItemReadLog, started: number, name: string) =>
  log.acceptDetail({ item: item({ name }), started, readAt: 0 }, item(), "physical");

test.each([
  { between: "nothing", happen: () => {}, shown: "Slow" },
  { between: "a read that only began", happen: (log: ItemReadLog) => log.start(), shown: "Slow" },
  { between: "a newer read", happen: (log: ItemReadLog) => accept(log, log.start(), "Newer"), shown: "Newer" },
  { between: "a save", happen: (log: ItemReadLog) => log.keepSaved(item({ name: "Saved" })), shown: "Saved" },
  { between: "a sync", happen: (log: ItemReadLog) => log.forget(), shown: undefined },
])("with $between between a read and its answer, $shown is kept", ({ happen, shown }) => {
  const log = new ItemReadLog();
  const started = log.start();
  happen(log);
  expect(accept(log, started, "Slow")).toBe(shown === "Slow");
  expect(log.details.get(item().id)?.name).toBe(shown);
});
