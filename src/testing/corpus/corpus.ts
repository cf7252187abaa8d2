import { BESIDE_LISTS } from "./besideLists";
import { COLOURED_LISTS } from "./colouredLists";
import { type HeldRequest, readDraftCorpus } from "./draftCorpus";
import { readColourTalks, readDraftTalks } from "./draftTalks";
import { type ReadRow, readListCorpus } from "./listCorpus";
import { REMARKED_LISTS } from "./remarkedLists";
import { SPOKEN_SLIPS } from "./spokenSlips";
import { TOLD_LISTS } from "./toldLists";

/** Prints how many rows and requests the app reads correctly, and each that it doesn't. */
export function corpus(): void {
  const rows = readListCorpus();
  const told = readListCorpus(TOLD_LISTS);
  const remarked = readListCorpus(REMARKED_LISTS);
  const coloured = readListCorpus(COLOURED_LISTS);
  const beside = readListCorpus(BESIDE_LISTS);
  const requests = readDraftCorpus();
  const turns = readDraftTalks();
  const restyled = readColourTalks();
  const slips = readDraftCorpus(SPOKEN_SLIPS);
  console.log(
    [
      ...[...rows, ...told, ...remarked, ...coloured, ...beside]
        .filter(({ outcome }) => outcome !== "right")
        .map(rowText),
      ...[...requests, ...slips].flatMap(requestText),
      ...[...turns, ...restyled].filter(({ passes }) => !passes).map(heldBack),
    ].join("\n"),
  );
  console.log(`
${rows.length} pasted rows
${rowsRead(rows)}
${told.length} more by people who tell what they need
${rowsRead(told)}
${remarked.length} more, of which remarks turn down every other cabinet
${rowsRead(remarked)}
${coloured.length} more for a catalog in three colors
${rowsRead(coloured)}
${beside.length} more that a text beside them changes
${rowsRead(beside)}
${turns.length} turns of talks
  right drafts whole  ${share(turns, ({ passes }) => passes)}
${restyled.length} turns that change colors
  right drafts whole  ${share(restyled, ({ passes }) => passes)}
  removals forgotten  ${share(
    restyled.filter(({ isForgottenTold }) => isForgottenTold !== null),
    ({ isForgottenTold }) => isForgottenTold === true,
  )} told
${requests.length} spoken requests
  right drafts whole  ${share(requests, ({ passes }) => passes)}
  wrong ones stopped  ${share(requests, ({ stops }) => stops)}
${slips.length} more with a slip that was made to get through
  wrong ones stopped  ${share(slips, ({ stops }) => stops)}
Other items and other counts aren't stopped: the person sees them in the draft.`);
}

function rowsRead(rows: readonly ReadRow[]): string {
  const those = (outcome: ReadRow["outcome"]) => share(rows, row => row.outcome === outcome);
  return `  right at once       ${those("right")}
  left open           ${those("open")}
  sure and wrong      ${those("wrong")}`;
}

function share<Case>(cases: readonly Case[], is: (each: Case) => boolean): string {
  return `${((100 * cases.filter(is).length) / cases.length).toFixed(1)} %`;
}

function rowText({ typed, wanted, got, outcome }: ReadRow): string {
  return `${outcome}: ${typed.replaceAll("\t", "⇥")} → ${wanted}, but got ${got || "nothing"}`;
}

function requestText(request: HeldRequest): readonly string[] {
  const { said, wrong, passes, stops } = request;
  return [...(passes ? [] : [heldBack(request)]), ...(stops ? [] : [`let through: “${said}” → ${wrong}`])];
}

function heldBack({ said, right, problems }: Pick<HeldRequest, "said" | "right" | "problems">): string {
  return `held back: “${said}” → ${right}. ${problems.join(" ")}`;
}
