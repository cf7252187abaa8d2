import { writeSync } from "node:fs";
import { FileStorage } from "../../app/storage/persistence";
import { nodeFiles } from "../../main/storage/nodeFiles";

/** A program that writes "record.json" of the folder it is given over and over, until it is killed. */
const storage = new FileStorage(process.argv[2] ?? "", nodeFiles);
for (let count = 0; count < 100_000; count += 1) {
  storage.write("record.json", { lines: Array(1_000 + (count % 1_000)).fill("a line of some length") });
  if (count === 0) writeSync(1, "writing");
}
