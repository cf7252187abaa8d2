import type { ShowCommand } from "../../core/chatGPT/chatGPTCommand";
import { SearchMode } from "../../core/panel/searchMode";
import { splitWhitespace } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { CustomerModel } from "../customers/customerModel";
import type { DocumentModel } from "../documents/documentModel";
import { cameTrue } from "./cameTrue";
import { type CommandRun, DONE, type Outcome, refused, rowProblem, TOO_LATE } from "./commandRun";
import { panelCover } from "./panelCover";
import { resultList } from "./resultList";

const WENT_ON = "Somebody went on in Tessan while it was reading this list. Read the screen again.";

/**
 * Changes what the panel shows. If a step fails, the earlier steps aren't undone. ChatGPT receives the panel's state in
 * any case.
 */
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
  const list = listKey(app);
  if (!(await cameTrue(app, () => !isLoading(app), signal))) return refused(TOO_LATE);
  if (list !== listKey(app) || panelCover(app, screen) !== null) return refused(WENT_ON);
  const missing = whyNoList(app);
  if (missing !== null) return { ok: !step && !open, note: missing };
  if (step) return select(app, step);
  return open ? openRow(run, open) : DONE;
}

function leadsToNewList({ search: shown }: AppModel, { mode, search }: ShowCommand): boolean {
  return (mode ?? shown.mode) !== shown.mode || (search !== null && search !== singleSpaced(shown.records.query));
}

/** Identifies the shown list, to detect that the user has meanwhile searched for something else. */
function listKey({ search, payments }: AppModel): string {
  return `${payments.generation} ${search.mode} ${search.records.query}`;
}

/**
 * Opens the list, search or quote that ChatGPT asked for. Never opens it twice, because that would move the keyboard
 * focus.
 */
function changeList({ search: panel, quote, quoteActions, quickLook }: AppModel, command: ShowCommand): void {
  const { mode, search } = command;
  const showsQuote = command.quote ?? (mode === null && quote.isPresented);
  if (quote.isPresented && !showsQuote) quoteActions.hideQuoteComposer();
  quickLook.close();
  if (mode && mode !== panel.mode) panel.switchMode(mode);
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

/** True while the saved records are being read from disk. */
function isLoading(app: AppModel): boolean {
  return (directory(app) ?? app.catalogSync).isLoading;
}

/** Message for ChatGPT if the records aren't loaded yet. Null once they are loaded, even if the search finds none. */
function whyNoList(app: AppModel): string | null {
  const { mode, records } = app.search;
  if (directory(app)?.hasDirectory ?? app.catalog.hasCatalog) return null;
  const title = SearchMode.title(mode).toLowerCase();
  return records.notice ?? `Tessan is still reading ${title} from Zoho. Read the screen again in a moment.`;
}

/** Model that loads the shown customers or documents. Null if the panel shows items. */
function directory({ search: { mode }, customers, documents }: AppModel): CustomerModel | DocumentModel | null {
  if (mode === "items") return null;
  return mode === "customers" ? customers : documents[mode];
}

function singleSpaced(text: string): string {
  return splitWhitespace(text).join(" ");
}
