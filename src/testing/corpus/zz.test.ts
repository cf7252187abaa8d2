/*
 * Reports where the drafting corpus and the recorded talks go wrong, without asserting anything.
 * The default corpus comes first, then the files named in WRONG, then those in TALKS. All lines
 * gather in one list that is logged at the end.
 */
import { readFileSync } from "node:fs";
import { test } from "vitest";
import { readDraftCorpus } from "./draftCorpus";
import { readDraftTalks } from "./draftTalks";

test("x", () => {
  const out: string[] = [];
  const requests = readDraftCorpus();
  for (const { said, quote, right, wrong, passes, stops, problems } of requests) {
    // A row can give both lines: HELD if its right draft didn't pass, LET if its wrong one wasn't
    // stopped.
    if (!passes) out.push(`HELD “${said}” over ${quote} → ${right} ‖ ${problems.join(" ")}`);
    if (!stops) out.push(`LET “${said}” over ${quote} → ${wrong}`);
  }
  out.push(
    `requests: ${requests.filter(r => !r.passes).length} held, ${requests.filter(r => !r.stops).length} let through`,
  );
  // Without WRONG, w1 is read. An empty WRONG reads no file, since the filter drops the empty
  // name.
  for (const file of (process.env.WRONG ?? "w1").split(",").filter(Boolean)) {
    const rows = readDraftCorpus(readFileSync(`/tmp/b/talks/${file}.txt`, "utf8"));
    for (const { said, quote, right, wrong, passes, stops, problems } of rows) {
      if (!passes) out.push(`${file} HELD “${said}” over ${quote} → ${right} ‖ ${problems.join(" ")}`);
      if (!stops) out.push(`${file} LET “${said}” over ${quote} → ${wrong}`);
    }
    out.push(
      `${file}: ${rows.filter(r => !r.passes).length} held, ${rows.filter(r => !r.stops).length} let through of ${rows.length}`,
    );
  }
  for (const file of (process.env.TALKS ?? "").split(",")) {
    const turns = readDraftTalks(readFileSync(`/tmp/b/talks/${file}.txt`, "utf8"));
    const bad = turns.filter(({ passes }) => !passes);
    out.push(...bad.map(t => `${file}: ${t.said}  →  ${t.right}  ‖ ${t.problems.join(" ")}`));
    out.push(`${file}: ${turns.length - bad.length} of ${turns.length}`);
  }
  console.log(out.join("\n"));
});
