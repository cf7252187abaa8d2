import { plainText } from "../../core/quote/quoteText";
import { EMPTY_QUOTE } from "../../core/quote/quoteUndoState";
import { deepEqual } from "../../core/values/equal";
import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { cameTrue } from "../chatGPT/landing";
import type { QuoteModel } from "../quote/quoteModel";
import type { MessageBox } from "../shell/messageBox";
import type { UpdateSystem } from "./updateSystem";

export const UPDATE_TITLE = "Quorvel Tessan update";
const COPY = 0;
const ADVICE =
  "Restarting to finish the update clears the quote in the composer. Copy it as text now, then use Import to bring it back.";
const NOT_IN_THE_TEXT =
  "The text does not include the quote picture's name, phone, project, quote number, assembly fee, or picture-only tax, so note those first.";

/**
 * Done when a restart loses nothing but by the person's choice: no quote is on its way to Books, and nothing is open that
 * somebody may be writing in. Fails with a sentence when their quote can't be copied.
 */
export async function safeToRestart(app: AppModel, ask: UpdateSystem["ask"]): Promise<void> {
  const { quote, covers } = app;
  const isAtRest = () => !quote.creation.isCreating && !covers.blocksPanelShortcuts;
  do {
    await comesTrue(app, isAtRest);
    if (quote.draft.lines.length === 0) return;
    if ((await ask(question(quote))) === COPY) await copyQuote(app);
  } while (!isAtRest()); // The app goes on under the question.
}

function question(quote: QuoteModel): MessageBox {
  return {
    kind: "question",
    title: UPDATE_TITLE,
    message: "Copy your quote before restarting?",
    detail: losesPictureDetails(quote) ? `${ADVICE} ${NOT_IN_THE_TEXT}` : ADVICE,
    buttons: ["Copy Quote and Restart", "Restart Without Copying"],
    cancelButton: COPY,
  };
}

function comesTrue(app: AppModel, isSo: () => boolean): Promise<boolean> {
  return cameTrue(app, isSo, new AbortController().signal);
}

/** A new customer's quote that Zoho has begun to make is saved with its picture's details. */
function losesPictureDetails({ state, newCustomer }: QuoteModel): boolean {
  return !newCustomer.isStarted && !deepEqual(state.sheet, EMPTY_QUOTE.sheet);
}

/** With the prices and the shipping that are on their way. */
async function copyQuote(app: AppModel): Promise<void> {
  const { quote, options } = app;
  await new Promise<void>(priced => quote.prices.whenPriced(priced));
  quote.shipping.finishEditingDestination();
  await comesTrue(app, () => !quote.shipping.isEstimatingShipping);
  await options.platform.copy(plainText(quote.draft, quote.currencyCode)).catch(() => {
    throw TessanError.message("The quote could not be copied. Try again.");
  });
}
