import { sleep } from "../../core/http/http";
import { plainText } from "../../core/quote/quoteText";
import { EMPTY_QUOTE, type QuoteUndoState } from "../../core/quote/quoteUndoState";
import { deepEqual } from "../../core/values/equal";
import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock, isWithin } from "../http/runtime";
import type { QuoteModel } from "../quote/quoteModel";
import { agreesToLose, heldWork } from "../shell/heldWork";
import type { MessageBox } from "../shell/messageBox";
import type { UpdateSystem } from "./updateSystem";

export const UPDATE_TITLE = "Quorvel Tessan update";
const COPY = 0;
/** Not all that a restart waits for tells of its end. In milliseconds. */
const LOOK_AGAIN = 250;
const HALF_A_DAY = 12 * 3_600_000;
const ADVICE =
  "Restarting to finish the update clears the quote in the composer. Copy it as text now, then use Import to bring it back.";
const NOT_IN_THE_TEXT =
  "The text does not include the quote picture's name, phone, project, quote number, assembly fee, or picture-only tax, so note those first.";

/**
 * Done when a restart loses nothing but by the person's choice, and disturbs nobody. Fails with a sentence when their
 * quote can't be copied.
 */
export async function safeToRestart(app: AppModel, system: UpdateSystem, ask: UpdateSystem["ask"]): Promise<void> {
  /** The quote as it was when they chose. */
  let decided: QuoteUndoState | null = null;
  const left = new LeftWork(app, ask);
  const isAtRest = () => !system.isInUse() && !isBusy(app) && !left.isFresh();
  const isDecided = () => app.quote.draft.lines.length === 0 || deepEqual(app.quote.state, decided);
  do {
    while (!isAtRest()) await sleep(LOOK_AGAIN);
    if (!(await left.isSettled())) continue;
    if (!isDecided()) decided = await decide(app, ask);
    await system.workEnded();
  } while (!isAtRest() || !isDecided()); // The app goes on under the question.
}

function isBusy({ quote }: AppModel): boolean {
  return quote.isBusy || quote.shipping.isEstimatingShipping;
}

/** Somebody's work that a restart would lose, and no copied quote has. It waits until that is done, but not for ever. */
class LeftWork {
  private names: readonly string[] = [];
  private isSheetOpen = false;
  private since = 0;
  private isGivenUp = false;

  constructor(
    private readonly app: AppModel,
    private readonly ask: UpdateSystem["ask"],
  ) {}

  /** Looks at what there is now. Somebody may still go on with it. */
  isFresh(): boolean {
    const { covers, quote, quotes } = this.app;
    const isSheetOpen = covers.holdsWork;
    const isCopied = quote.draft.lines.length > 0 && !quote.newCustomer.isTypedOnly;
    const names = [...(isCopied ? [] : quotes.heldInComposer), ...heldWork(this.app)];
    const isNew = (isSheetOpen && !this.isSheetOpen) || names.some(name => !this.names.includes(name));
    if (isNew) Object.assign(this, { since: clock.now(), isGivenUp: false });
    Object.assign(this, { names, isSheetOpen });
    return (isSheetOpen || names.length > 0) && !this.isGivenUp && isWithin(this.since, HALF_A_DAY);
  }

  /** Whoever wants to go on with it has another half day. */
  async isSettled(): Promise<boolean> {
    this.isGivenUp ||= await agreesToLose(this.names, "Restart to finish the update?", "Restart", this.ask);
    if (!this.isGivenUp) this.since = clock.now();
    return this.isGivenUp;
  }
}

async function decide({ quote, options }: AppModel, ask: UpdateSystem["ask"]): Promise<QuoteUndoState> {
  const { state } = quote;
  if ((await ask(question(quote))) !== COPY) return state;
  quote.shipping.finishEditingDestination();
  while (quote.isBusy || quote.shipping.isEstimatingShipping) await sleep(LOOK_AGAIN);
  const copied = quote.state;
  await options.platform.copy(plainText(copied.draft, quote.currencyCode)).catch(() => {
    throw TessanError.message("The quote could not be copied. Try again.");
  });
  return copied;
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

/** A new customer's quote that Zoho has begun to make is saved with its picture's details. */
function losesPictureDetails({ state, newCustomer }: QuoteModel): boolean {
  return !newCustomer.isStarted && !deepEqual(state.sheet, EMPTY_QUOTE.sheet);
}
