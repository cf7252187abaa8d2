import { plainText } from "../../core/quote/quoteText";
import type { Quoting } from "../people/quoting";
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { kitchen, shown } from "../states/quoteStates";

/** Panel after an assistant has sent a quote that equals the open one. */
async function sent(then: (at: Quoting) => void = () => {}) {
  const at = await kitchen();
  const { draft, currencyCode } = at.quote;
  const lines = draft.lines.map(({ sku, quantity }) => ({ sku, quantity }));
  at.app.assistantQuotes.receive({ quoteText: plainText(draft, currencyCode), lines });
  then(at);
  return shown(at);
}

const waitingInItems = () => sent(at => at.app.quoteActions.hideQuoteComposer());
const asQuote = () => sent(at => at.send.reviewHandOff(1, "import"));
const asList = () => sent(at => at.send.reviewHandOff(1, "list"));

export const SHOTS: readonly Shot[] = [
  { name: "assistants-sent", state: sent, viewport: NORMAL },
  { name: "assistants-sent-small", state: sent, viewport: SMALLEST },
  { name: "assistants-sent-items", state: waitingInItems, viewport: NORMAL },
  { name: "assistants-as-quote", state: asQuote, viewport: NORMAL },
  { name: "assistants-as-list", state: asList, viewport: NORMAL },
];
