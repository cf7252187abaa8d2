import type { Place, ShowCommand } from "../../core/chatGPT/chatGPTCommand";
import { clip } from "../../core/chatGPT/shownPanel";
import { lineLabel, type QuoteLine } from "../../core/quote/quoteLine";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import type { PanelScreen } from "./panelCover";
import type { RecordHandles } from "./recordHandles";
import type { ResultList } from "./resultList";

const LONGEST_TITLE = 120;
const AGAIN = "Read the screen again.";

export interface CommandRun {
  readonly app: AppModel;
  readonly screen: PanelScreen;
  readonly handles: RecordHandles;
  /** Aborts when the command's time limit is over or ChatGPT control ends. Nothing may change after that. */
  readonly signal: AbortSignal;
}

export interface Outcome {
  readonly ok: boolean;
  readonly note?: string;
}

export const DONE: Outcome = { ok: true };
export const TOO_LATE =
  "This reached Tessan's panel too late (its 20 seconds ran out), so Tessan didn't do it. Read the screen and try again.";

export function done(note: string): Outcome {
  return { ok: true, note };
}

export function refused(note: string): Outcome {
  return { ok: false, note };
}

/**
 * Checks that the row still shows the record that ChatGPT expects. Returns null if it does, or else a message for
 * ChatGPT.
 */
export function rowProblem(
  { app, handles }: CommandRun,
  { ids, row }: ResultList,
  { number, handle }: NonNullable<ShowCommand["open"]>,
): string | null {
  const id = ids[number - 1];
  if (id === undefined) {
    const now = ids.length === 0 ? "it's empty now" : hasTooFew(ids.length, "result", `row ${number}`);
    return `That list changed: ${now}. ${AGAIN}`;
  }
  if (handle === null || handle === handles.of(app.search.mode, id)) return null;
  return `That list changed: row ${number} is now ${clip(row(number - 1).title, LONGEST_TITLE)}. ${AGAIN}`;
}

/** Finds the quote line with this `number`. Returns a message for ChatGPT if it is no longer the line that ChatGPT saw. */
export function quoteLine({ app, handles }: CommandRun, { number, handle }: Place): QuoteLine | string {
  const { lines } = app.quote.draft;
  const line = lines[number - 1];
  if (!line) {
    const now = lines.length === 0 ? "it has no lines now" : hasTooFew(lines.length, "line", `line ${number}`);
    return `The quote changed: ${now}. ${AGAIN}`;
  }
  if (handle === handles.of("line", line.sourceItemID)) return line;
  return `The quote changed: line ${number} is now ${clip(lineLabel(line), LONGEST_TITLE)}. ${AGAIN}`;
}

function hasTooFew(count: number, noun: string, missing: string): string {
  return `it has ${Format.counted(count, noun)} now, so there's no ${missing}`;
}
