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
 * Whether the app restarts now. Nothing is on its way to Zoho then, the person has agreed to all that they lose, and their quote
 * is on the clipboard if they want it there. They may go on under a question, so what is new by then is asked about too. Fails
 * with a sentence when the quote can't be copied.
 */
export async function mayRestart(
  app: AppModel,
  system: UpdateSystem,
  say: (notice: UpdateNotice | null) => void,
): Promise<boolean> {
  const { ask, handsOff } = system;
  /** Gives whether anything was on its way. */
  const hasWaited = async () => {
    let work = onItsWay(app, system);
    if (!work) return false;
    say({ text: WAITS, isProblem: false });
    app.toast.answer(WAITS, false, () => work !== null);
    for (; work; work = onItsWay(app, system)) await work;
    say(null);
    return true;
  };
  let known: readonly string[] = [];
  const hasNews = () => lostBesideText(app).some(name => !known.includes(name));
  do {
    do await handsOff();
    while (await hasWaited());
    if (hasNews()) {
      known = lostBesideText(app);
      if (!(await agreesToLose(known, "Restart to finish the update?", "Restart", ask))) return false;
    }
    if (app.quote.draft.lines.length > 0 && (await ask(question(app.quote))) === COPY) {
      app.quote.shipping.finishEditingDestination();
      await hasWaited();
      await copyQuote(app);
    }
  } while ((await hasWaited()) || hasNews());
  return true;
}

/** What a quit would wait for too, and all answers that quotes wait for. Null: there is nothing. */
function onItsWay(app: AppModel, { workEnded }: UpdateSystem): Promise<unknown> | null {
  const isAtRest = () => !app.quotes.all.some(({ isBusy, shipping }) => isBusy || shipping.isEstimatingShipping);
  return isAtRest() ? workEnded() : cameTrue(app, isAtRest, new AbortController().signal);
}

/** What the text of the composer's quote doesn't bring back. A new customer isn't in it. */
function lostBesideText(app: AppModel): readonly string[] {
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
    cancelButton: COPY, // Whoever only closes the box throws no quote away.
  };
}

/** A new customer's quote that Zoho has begun to make is saved with its picture's details. */
function losesPictureDetails({ state, newCustomer }: QuoteModel): boolean {
  return !newCustomer.isStarted && !deepEqual(state.sheet, EMPTY_QUOTE.sheet);
}
