import { expect, test, vi } from "vitest";
import { memoryFiles } from "../../testing/memoryFiles";
import { FileStorage } from "./persistence";
import { Preferences } from "./preferences";
import { PreferencesModel } from "./preferencesModel";

test("a change is saved before anyone hears of it", () => {
  const storage = new FileStorage("", memoryFiles());
  const heard: string[] = [];
  const model = new PreferencesModel(storage, before =>
    heard.push(`${before.catalogCategory} to ${Preferences.load(storage).catalogCategory}`),
  );
  model.change({ catalogCategory: "wall" });
  expect(heard).toEqual(["all to wall"]);
});

test("a choice that can't be saved holds, and is saved with the next", () => {
  const logged = vi.spyOn(console, "error").mockReturnValue();
  const files = memoryFiles();
  const full = new Error("The disk is full");
  const replace = vi.spyOn(files, "replace").mockImplementationOnce(() => {
    throw full;
  });
  const storage = new FileStorage("", files);
  const notify = vi.fn();
  const model = new PreferencesModel(storage, notify);

  model.change({ basis: "accounting" });
  expect(model.current.basis).toBe("accounting");
  expect(notify).toHaveBeenCalledOnce();
  expect(logged).toHaveBeenCalledWith(full);

  model.change({ tourCompleted: true });
  expect(Preferences.load(storage)).toMatchObject({ basis: "accounting", tourCompleted: true });
  expect(replace).toHaveBeenCalledTimes(2);
  logged.mockRestore();
});
