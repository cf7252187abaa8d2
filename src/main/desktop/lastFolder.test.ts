import { expect, test } from "vitest";
import type { ChosenFile, Dialogs, OpenFileOptions } from "./desktop";
import { fromLastFolder } from "./lastFolder";

test("a dialog begins where the last file was found, also after one that was cancelled", async () => {
  const answers: (ChosenFile | null)[] = [null, { name: "kitchen.png", folder: "D:\\Phone", bytes: null }, null, null];
  const begun: (string | null)[] = [];
  const openFile = async ({ folder }: OpenFileOptions) => {
    begun.push(folder);
    return answers.shift() ?? null;
  };
  const open = fromLastFolder({ dialogs: { openFile } as Partial<Dialogs> as Dialogs }, "C:\\Pictures");
  while (answers.length > 0) {
    await open({ title: "Open", type: { name: "Pictures", extensions: ["png"] }, maximumBytes: 1 });
  }
  expect(begun).toEqual(["C:\\Pictures", "C:\\Pictures", "D:\\Phone", "D:\\Phone"]);
});
