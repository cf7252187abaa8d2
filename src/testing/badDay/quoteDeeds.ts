/*
 * Plays scenes in which a customer gets a quote on the register, by link, as a picture or as text,
 * while somebody else changes it. Each scene opens or creates the quote, hands it out, lets a
 * change happen and waits, and it ends early if the quote isn't there. Changes come through a
 * colleague's editor or directly into the simulated Books. Only the editor's saves are judged
 * here, by `watchSaves`. The scenes rely on their rests, because sending an intent doesn't wait
 * for its result.
 */
import { fieldAmount } from "../../core/paymentLinks/paymentLink";
import { type JSONObject, objectArray } from "../../core/values/json";
import { SquareRegister } from "../service/money/squareRegister";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents } from "../service/zoho/zohoDocuments";
import { asksTooMuch, awaitsPayment } from "./quotesOut";
import { type Deed, lookAtCustomer, lookAtItem, save, type Visit } from "./shopVisit";

const SECOND = 1_000;
/** IDs of quotes that customers have received, and that colleagues change meanwhile. */
export const QUOTES_OUT = ["511", "512", "513", "514"] as const;

/** Actions that give a customer a quote while others change it. */
export const QUOTE_DEEDS: { readonly [what: string]: Deed } = {
  /** Puts a quote on Square Register. The quote changes before the customer has paid. */
  async "has a quote on the register"(visit) {
    const { seller, chance, zoho, rest } = visit;
    const id = await lookAtQuoteOut(visit);
    if (!id) return;
    // Isn't awaited, so the change can land while the checkout is being started.
    if (chance.happens(0.3)) changeSoon(visit, id);
    // Presses again only while no sale awaits payment, and gives up after three tries of 20
    // seconds each.
    for (let presses = 0; presses < 3 && !awaitsPayment(zoho, id); presses += 1) {
      seller.send("startCheckout", id);
      await rest(20 * SECOND);
    }
    if (chance.happens(0.8)) await changeMeanwhile(visit, id);
    // Selects the quote again only if the panel shows something else by now.
    if (seller.app.shownQuote?.id !== id) seller.look("quotes", id);
    await rest(chance.one([20, 100]) * SECOND);
    // Looks the sale up again after the rest, since it may no longer await payment. Then there is
    // nothing to cancel.
    const sale = awaitsPayment(zoho, id);
    if (sale) seller.send("cancelCheckout", sale.id);
    await rest(10 * SECOND);
  },

  /** Copies a payment link for the whole quote. The quote changes in between. */
  async "has a link out"(visit) {
    const { seller, chance, rest } = visit;
    const id = await lookAtQuoteOut(visit);
    if (!id) return;
    // A function, because each call must read the newest state. Only a link that can be both
    // copied and cancelled counts.
    const openLink = () =>
      seller.state.documents?.detail?.square?.links.find(({ hasLink, cancel }) => hasLink && cancel);
    for (let presses = 0; presses < 3 && !openLink(); presses += 1) {
      seller.send("beginPaymentRequest");
      seller.send("requestPayment", id);
      await rest(15 * SECOND);
    }
    if (chance.happens(0.8)) await changeMeanwhile(visit, id);
    await rest(chance.one([0, 40, 100]) * SECOND);
    // The link from before the change may be gone or replaced, so its ID is read only now.
    const link = openLink();
    if (!link) return;
    // Copying comes before cancelling, because `QuotesOut` judges a copied link only while it is
    // open.
    seller.send("copyPaymentLink", link.id);
    await rest(10 * SECOND);
    seller.send("cancelPaymentLink", link.id);
    await rest(10 * SECOND);
  },

  "shows a quote that they created": async visit => showQuote(visit, await compose(visit)),
  "shows a quote that they loaded": async visit => showQuote(visit, await load(visit)),
};

/** Gives the customer the quote in the composer, as a picture and as text. */
async function showQuote(visit: Visit, id: string | null): Promise<void> {
  const { seller, chance, rest } = visit;
  if (!id) return;
  if (chance.happens(0.7)) await changeMeanwhile(visit, id);
  seller.app.quoteActions.showQuoteComposer();
  await rest(chance.one([0, 1, 40]) * SECOND);
  const ways = ["makeQuotePicture", chance.one(["copyQuoteDraft", "copyQuoteSimpleText"] as const)] as const;
  // `toReversed` returns a copy, so picture and text swap places without changing `ways`.
  for (const way of chance.happens(0.5) ? ways : ways.toReversed()) {
    if (chance.happens(0.2)) changeSoon(visit, id);
    seller.send(way);
    await rest(15 * SECOND);
    seller.send("closePicture");
  }
}

/** Opens a quote that a customer has, and returns its ID. Null if it couldn't be shown. */
async function lookAtQuoteOut({ seller, chance, rest }: Visit): Promise<string | null> {
  const id = chance.one(QUOTES_OUT);
  seller.app.shown();
  seller.look("quotes", id);
  await rest(5 * SECOND);
  // Compares the ID, since the panel may still show another quote after the rest. Callers must
  // stop on null.
  return seller.app.shownQuote?.id === id ? id : null;
}

async function compose({ seller, mark, rest }: Visit): Promise<string | null> {
  seller.app.shown();
  seller.send("clearQuote");
  // `addSelectedToQuote` takes whatever is selected, so the item and the customer must each be
  // looked at right before their own send.
  lookAtItem(seller);
  seller.send("addSelectedToQuote");
  lookAtCustomer(seller);
  seller.send("addSelectedToQuote");
  await rest(5 * SECOND);
  seller.send("setQuantity", "1", String(100 + mark()));
  seller.send("createOrOpenQuoteDraft");
  await rest(15 * SECOND);
  return seller.app.quote.state.createdEstimate?.id ?? null;
}

async function load(visit: Visit): Promise<string | null> {
  const { seller, rest } = visit;
  const id = await lookAtQuoteOut(visit);
  if (!id) return null;
  seller.send("addSelectedToQuote");
  await rest(5 * SECOND);
  // Null unless the composer really holds this quote, so that `showQuote` doesn't hand out another
  // one.
  return seller.app.quote.state.createdEstimate?.id === id ? id : null;
}

/** Changes the quote in a colleague's editor, or directly in Books if the colleague is busy. */
async function changeMeanwhile(visit: Visit, id: string): Promise<void> {
  // Waits until the colleague is done. A change by the office is only handed over.
  if (visit.colleague && visit.chance.happens(0.6)) await visit.colleague(theirs => editLine(theirs, id));
  else visit.office(() => changeInBooks(visit, id));
}

/** Changes the quote within three seconds, while the salesperson is using it. */
function changeSoon(visit: Visit, id: string): void {
  // Returns at once. The timer fires during the caller's next steps, and the quote is read only
  // then.
  setTimeout(() => visit.office(() => changeInBooks(visit, id)), visit.chance.below(3 * SECOND));
}

function changeInBooks({ zoho, chance, mark }: Visit, id: string): void {
  const quote = quoteOf(zoho, id);
  const [line, ...others] = objectArray(quote.line_items) ?? [];
  if (!line) return;
  const figure = mark();
  const priced = { ...line, ...chance.one([{ quantity: figure }, { rate: figure }]) };
  const amount = fieldAmount(priced.rate).times(fieldAmount(priced.quantity));
  // Scales the total with the first line. If that line goes from 2 × 50 to 3 × 50 and the total
  // was 107, the new total is 107 × 150 / 100 = 160.5.
  const total = fieldAmount(quote.total).times(amount).dividedBy(fieldAmount(line.item_total)).rounded(2);
  const otherAmounts = { line_items: [{ ...priced, item_total: amount }, ...others], sub_total: amount, total };
  // The changed amounts are listed twice, so they make up two of the four choices.
  const changes: readonly JSONObject[] = [
    ...[otherAmounts, otherAmounts],
    { line_items: [{ ...line, name: `Cabinet of another style ${figure}` }, ...others] }, // keeps the total
    { customer_name: `Ann Smith-${figure}` },
  ];
  zoho.of(Documents).change("quotes", id, chance.one(changes));
}

async function editLine(visit: Visit, id: string): Promise<void> {
  const { seller, chance, mark, rest } = visit;
  seller.app.shown();
  seller.look("quotes", id);
  await rest(SECOND);
  // Gives up without a change, so callers can't count on the quote being different afterwards.
  if (seller.app.shownQuote?.id !== id) return;
  seller.send("editSelected");
  await rest(3 * SECOND);
  const [line] = seller.app.editors.current.record.form?.lines ?? [];
  if (!line) return;
  // `rate` is listed twice to be drawn more often than the other fields.
  const field = chance.one(["quantity", "rate", "rate", "description"] as const);
  const text = field === "description" ? `Mark ${mark()}` : String(mark());
  seller.send("updateRecordLine", line.key, field, text);
  await save({ ...visit, wait: () => rest(10 * SECOND) }, text, watchSaves(visit, id));
}

/** Checks that saving a new total warns the salesperson if the customer is about to pay the old one. */
function watchSaves({ seller, zoho, fault }: Visit, id: string): () => () => void {
  // Shared by all presses of one edit. The function below runs before a press and notes the state,
  // and the one that it returns compares that with the outcome.
  let isWarned = false;
  return () => {
    const [pressedAt, before, sale] = [Date.now(), quoteOf(zoho, id), awaitsPayment(zoho, id)];
    return () => {
      const { message, result } = seller.state.editor ?? {};
      const said = `${result?.text ?? ""} ${message ?? ""}`;
      const namesRegister = message?.includes("Register") === true;
      // Keeps the value from before this press. A warning that appears only now doesn't excuse a
      // total that this same press has saved.
      const wasWarned = isWarned;
      isWarned ||= namesRegister;
      // Failed requests since the press make the outcome unclear, so nothing is judged. The
      // warning was already noted above and counts for the next press.
      if (seller.hadTrouble(Date.now() - pressedAt)) return;
      const quote = quoteOf(zoho, id);
      // Only the total tells whether something was saved, so an edit of the description never
      // counts.
      const isSaved = !fieldAmount(quote.total).eq(fieldAmount(before.total));
      // A sale in any state explains the warning. So do failed requests in the last 300 seconds,
      // after which the panel may hold old data.
      const mayHaveBeenThere = zoho.of(SquareRegister).ofQuote(id).length > 0 || seller.hadTrouble(300 * SECOND);
      // The first press may be refused with a warning, and the second may then save. It is a fault
      // if the first saves at once, or if the second is refused with the same warning.
      const faults = {
        "saved other amounts unwarned of the register": sale && isSaved && !wasWarned,
        "is warned of the register twice": sale && !isSaved && wasWarned && namesRegister,
        "is warned of the register, where it never was": namesRegister && !mayHaveBeenThere,
        "isn't told that its link asks for too much by now":
          isSaved && asksTooMuch(zoho, quote) && !asksTooMuch(zoho, before) && !said.includes("link"),
      };
      for (const [what, isSo] of Object.entries(faults)) {
        if (isSo) fault(`Whoever edits ${quote.estimate_number} ${what}: ${said}`);
      }
    };
  };
}

function quoteOf(zoho: ZohoRecords, id: string): JSONObject {
  // An empty object stands for a missing quote, so callers can read its fields without a check.
  return zoho.of(Documents).find("quotes", id) ?? {};
}
