import { writeSync } from "node:fs";
import { FileStorage } from "../../app/storage/persistence";
import { nodeFiles } from "../../main/storage/nodeFiles";

/** Program that keeps rewriting "record.json" in the given folder until the test kills it. */
const storage = new FileStorage(process.argv[2] ?? "", nodeFiles);
for (let count = 0; count < 100_000; count += 1) {
  storage.write("record.json", { lines: Array(1_000 + (count % 1_000)).fill("a line of some length") });
  if (count === 0) writeSync(1, "writing");
}
