import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { claimInstance } from "./singleInstance";

test("the place of an app that was ended by force is free", async () => {
  const folder = mkdtempSync(join(tmpdir(), "instance-"));
  writeFileSync(join(folder, "instance.sock"), "");
  const starts: (readonly string[])[] = [];
  const first = await claimInstance(folder, [], args => {
    starts.push(args);
    return "here";
  });
  expect(await claimInstance(folder, ["--login"], () => "")).toEqual({ answer: "here" });
  expect(starts).toEqual([["--login"]]);
  if ("server" in first) first.server.close();
  rmSync(folder, { recursive: true });
});
