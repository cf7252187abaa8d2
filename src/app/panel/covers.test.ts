import { expect, test } from "vitest";
import { testModel } from "../../testing/models";
import { type Cover, Covers } from "./covers";

const SHEET: Cover = { isOpen: () => true, kind: "sheet", keys: "page" };

test.each<{ what: string; cover: Partial<Cover>; holds: readonly string[] }>([
  { what: "a closed sheet", cover: { isOpen: () => false }, holds: [] },
  { what: "a sheet", cover: {}, holds: ["links", "shortcuts", "keys"] },
  { what: "a sheet under a hidden pane", cover: { isInSight: () => false }, holds: ["links"] },
  { what: "a sheet with keys in the main process", cover: { keys: "main" }, holds: ["links", "shortcuts"] },
  { what: "a form", cover: { kind: "form" }, holds: ["shortcuts", "keys"] },
  { what: "a glance", cover: { kind: "glance", keys: "main" }, holds: [] },
])("$what holds back $holds", ({ cover, holds }) => {
  const { hasOpenSheet, blocksPanelShortcuts, pageHasKeys } = new Covers(testModel(), [{ ...SHEET, ...cover }]);
  expect([hasOpenSheet && "links", blocksPanelShortcuts && "shortcuts", pageHasKeys && "keys"].filter(Boolean)).toEqual(
    holds,
  );
});
