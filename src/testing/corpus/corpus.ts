import { type HeldRequest, readDraftCorpus } from "./draftCorpus";
import { type ReadRow, readListCorpus } from "./listCorpus";

/** Prints how much of both corpora is read right, and every row and request that isn't. */
export function corpus(): void {
  const rows = readListCorpus();
  const requests = readDraftCorpus();
  console.log(
    [...rows.filter(({ outcome }) => outcome !== "right").map(rowText), ...requests.flatMap(requestText)].join("\n"),
  );
  const share = (count: number, all: readonly unknown[]) => `${((100 * count) / all.length).toFixed(1)} %`;
  const rowsThatAre = (outcome: ReadRow["outcome"]) => share(rows.filter(row => row.outcome === outcome).length, rows);
  console.log(`
${rows.length} pasted rows
  right at once       ${rowsThatAre("right")}
  left open           ${rowsThatAre("open")}
  sure and wrong      ${rowsThatAre("wrong")}
${requests.length} spoken requests
  right drafts whole  ${share(requests.filter(({ passes }) => passes).length, requests)}
  wrong ones stopped  ${share(requests.filter(({ stops }) => stops).length, requests)}`);
}

function rowText({ typed, wanted, got, outcome }: ReadRow): string {
  return `${outcome}: ${typed.replaceAll("\t", "⇥")} → ${wanted}, but got ${got || "nothing"}`;
}

function requestText({ said, right, wrong, passes, stops, problems }: HeldRequest): readonly string[] {
  return [
    ...(passes ? [] : [`held back: “${said}” → ${right}. ${problems.join(" ")}`]),
    ...(stops ? [] : [`let through: “${said}” → ${wrong}`]),
  ];
}
