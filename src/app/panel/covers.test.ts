/*
 * Checks which of four things a single open cover holds back. Each row's cover is the only one
 * that `Covers` knows, so an answer can't come from the app's real sheets.
 */
import { expect, test } from "vitest";
import { testModel } from "../../testing/people/models";
import { type Cover, Covers } from "./covers";

/**
 * Has no `end`, so it counts as in sight even while the composer is hidden.
 */
const SHEET: Cover = { name: "A sheet", isOpen: () => true, kind: "sheet", keys: "page" };

test.each<{ what: string; cover: Partial<Cover>; holds: readonly string[] }>([
  { what: "a closed sheet", cover: { isOpen: () => false }, holds: [] },
  { what: "a sheet", cover: {}, holds: ["sheets", "links", "shortcuts", "keys"] },
  { what: "a sheet under the hidden composer", cover: { end: () => {} }, holds: ["sheets"] },
  { what: "a sheet with keys in the main process", cover: { keys: "main" }, holds: ["sheets", "links", "shortcuts"] },
  { what: "a form", cover: { kind: "form" }, holds: ["shortcuts", "keys"] },
  { what: "a glance", cover: { kind: "glance", keys: "main" }, holds: [] },
])("$what holds back $holds", ({ cover, holds }) => {
  const covers = new Covers(testModel(), [{ ...SHEET, ...cover }]);
  const held = {
    sheets: covers.hasOpenSheet,
    links: covers.hasSheetInSight,
    shortcuts: covers.blocksPanelShortcuts,
    keys: covers.pageHasKeys,
  };
  // Compares in the order of the keys of `held`, so `holds` must list its names in that order.
  expect(Object.entries(held).flatMap(([what, isHeld]) => (isHeld ? what : []))).toEqual(holds);
});
