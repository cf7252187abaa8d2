/*
 * Checks the order inside a change: the file is written first, then the listener runs. The
 * listener reads the file through a second model, because the first one would answer from memory.
 */
import { expect, test } from "vitest";
import { memoryFiles } from "../../testing/computer/memoryFiles";
import { FileStorage } from "./persistence";
import { PreferencesModel } from "./preferencesModel";

test("a change is saved before anyone hears of it", () => {
  const storage = new FileStorage("", memoryFiles());
  const heard: string[] = [];
  const saved = () => new PreferencesModel(new FileStorage("", storage.files), () => {}).current;
  const model = new PreferencesModel(storage, before =>
    heard.push(`${before.catalogCategory} to ${saved().catalogCategory}`),
  );
  model.change({ catalogCategory: "wall" });
  expect(heard).toEqual(["all to wall"]);
});
