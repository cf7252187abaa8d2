import type { ShowCommand } from "../../core/chatGPT/chatGPTCommand";
import { SearchMode } from "../../core/panel/searchMode";
import { splitWhitespace } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { type CommandRun, DONE, done, type Outcome, refused, rowProblem, TOO_LATE } from "./commandRun";
import { cameTrue } from "./landing";
import { resultList } from "./resultList";

/** After a refusal the panel stays as far as it came, which the answer tells. */
export async function show(run: CommandRun, command: ShowCommand): Promise<Outcome> {
  const { app, screen, signal } = run;
  const { open, step } = command;
  if (open?.handle === null && !leadsToNewList(app, command)) {
    return refused(
      `Result ${open.number} is on the list already shown, so name it with what you read there: read the screen, then open it.`,
    );
  }
  screen.bringUpPanel();
  changeList(app, command);
  if (!(await cameTrue(app, () => !isLoading(app), signal))) return refused(TOO_LATE);
  if (step) return select(app, step);
  if (open) return openRow(run, open);
  return isFirstRead(app) ? done(`Tessan is still reading ${modeTitle(app)} from Zoho. Look again in a moment.`) : DONE;
}

function leadsToNewList({ search: shown }: AppModel, { mode, search }: ShowCommand): boolean {
  return (mode ?? shown.mode) !== shown.mode || (search !== null && search !== singleSpaced(shown.records.query));
}

function changeList({ search: panel, quote, quoteActions }: AppModel, command: ShowCommand): void {
  const { mode, search } = command;
  const showsQuote = command.quote ?? (mode === null && quote.isPresented);
  if (quote.isPresented && !showsQuote) quoteActions.hideQuoteComposer();
  if (mode) panel.switchMode(mode);
  if (search !== null) panel.records.query = search;
  if (showsQuote && !quote.isPresented) quoteActions.showQuoteComposer();
}

function select(app: AppModel, step: "next" | "previous"): Outcome {
  const { records } = app.search;
  const { selectedID } = records;
  records.moveSelection(step === "next" ? 1 : -1);
  if (records.selectedID !== selectedID) return DONE;
  if (selectedID === null) return refused("The list is empty, so there's nothing to select.");
  return refused(`That's already the ${step === "next" ? "last" : "first"} result.`);
}

function openRow(run: CommandRun, row: NonNullable<ShowCommand["open"]>): Outcome {
  const { app } = run;
  const list = resultList(app);
  const problem = rowProblem(run, list, row);
  if (problem !== null) return refused(problem);
  if (app.quote.isPresented) app.quoteActions.hideQuoteComposer();
  list.select(list.ids[row.number - 1] ?? "");
  return DONE;
}

/** From this computer, which takes a moment. */
function isLoading({ search: { mode }, catalogSync, customers, documents }: AppModel): boolean {
  if (mode === "items") return catalogSync.isLoading;
  return (mode === "customers" ? customers : documents[mode]).isLoading;
}

function isFirstRead(app: AppModel): boolean {
  return app.search.records.isSyncing && resultList(app).ids.length === 0;
}

function modeTitle({ search }: AppModel): string {
  return SearchMode.title(search.mode).toLowerCase();
}

function singleSpaced(text: string): string {
  return splitWhitespace(text).join(" ");
}
