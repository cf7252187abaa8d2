import { plainText } from "../../core/quote/quoteText";
import { EMPTY_QUOTE } from "../../core/quote/quoteUndoState";
import type { UpdateNotice } from "../../core/updates/updatesView";
import { deepEqual } from "../../core/values/equal";
import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { cameTrue } from "../chatGPT/cameTrue";
import type { QuoteModel } from "../quote/quoteModel";
import { agreesToLose, heldWork } from "../shell/heldWork";
import type { MessageBox } from "../shell/messageBox";
import type { UpdateSystem } from "./updateSystem";

export const UPDATE_TITLE = "Quorvel Tessan update";
const COPY = 0;
const WAITS = "Tessan restarts as soon as Zoho has answered.";
const ADVICE =
  "Restarting to finish the update clears the quote in the composer. Copy it as text now, then use Import to bring it back.";
const NOT_IN_THE_TEXT =
  "The text does not include the quote picture's name, phone, project, quote number, assembly fee, or picture-only tax, so note those first.";

/**
 * Warns about unsaved work before an update restarts the app, and offers to copy the quote as text. False if the user
 * cancels. Throws if copying fails.
 */
export async function mayRestart(
  app: AppModel,
  system: UpdateSystem,
  say: (notice: UpdateNotice | null) => void,
): Promise<boolean> {
  const { ask, typingStopped } = system;
  /** Waits for pending requests. Returns false if there were none. */
  const waitForPending = async () => {
    let work = pendingWork(app, system);
    if (!work) return false;
    say({ text: WAITS, isProblem: false });
    app.toast.answer(WAITS, false, () => work !== null);
    for (; work; work = pendingWork(app, system)) await work;
    say(null);
    return true;
  };
  let known: readonly string[] = [];
  const hasNews = () => notRestoredByText(app).some(name => !known.includes(name));
  do {
    do await typingStopped();
    while (await waitForPending());
    if (hasNews()) {
      known = notRestoredByText(app);
      if (!(await agreesToLose(known, "Restart to finish the update?", "Restart", ask))) return false;
    }
    if (app.quote.draft.lines.length > 0 && (await ask(question(app.quote))) === COPY) {
      app.quote.shipping.finishEditingDestination();
      await waitForPending();
      await copyQuote(app);
    }
  } while ((await waitForPending()) || hasNews());
  return true;
}

/**
 * Waits for pending requests of the quotes. If there are none, waits for all other pending work. Null if nothing is
 * pending.
 */
function pendingWork(app: AppModel, { workEnded }: UpdateSystem): Promise<unknown> | null {
  const isAtRest = () => !app.quotes.all.some(({ isBusy, shipping }) => isBusy || shipping.isEstimatingShipping);
  return isAtRest() ? workEnded() : cameTrue(app, isAtRest, new AbortController().signal);
}

/** Lists unsaved work that a restart would lose, such as a new customer. Leaves out what the user can copy as text. */
function notRestoredByText(app: AppModel): readonly string[] {
  const { draft, newCustomer } = app.quote;
  const isInText = draft.lines.length > 0 && !newCustomer.isTypedOnly;
  return [...(isInText ? [] : app.quotes.heldInComposer), ...heldWork(app)];
}

async function copyQuote({ quote, options }: AppModel): Promise<void> {
  await options.platform.copy(plainText(quote.draft, quote.currencyCode)).catch(() => {
    throw TessanError.message("The quote could not be copied. Try again.");
  });
}

function question(quote: QuoteModel): MessageBox {
  return {
    kind: "question",
    title: UPDATE_TITLE,
    message: "Copy your quote before restarting?",
    detail: losesPictureDetails(quote) ? `${ADVICE} ${NOT_IN_THE_TEXT}` : ADVICE,
    buttons: ["Copy Quote and Restart", "Restart Without Copying"],
    cancelButton: COPY, // Closing the box must not lose the quote.
  };
}

/**
 * True if a restart would lose details typed for the quote's picture. Once Zoho is creating the new customer, the app
 * has saved these details.
 */
function losesPictureDetails({ state, newCustomer }: QuoteModel): boolean {
  return !newCustomer.isStarted && !deepEqual(state.sheet, EMPTY_QUOTE.sheet);
}
