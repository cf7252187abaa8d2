/*
 * Brings the panel into each state of a checkout by running the app against a simulated service,
 * not by writing the states out. `atCounter` opens a quote with an empty register, lets an `act`
 * drive the app and the service, and then returns what the panel shows. The helpers send a command
 * and wait with `until` for its effect. Order matters throughout: answers must be prepared before
 * the command that meets them, and each change must have reached the app before the state is read.
 */
import type { PanelState } from "../../core/panel/panelView";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { CHECKOUT_ACTION, CHECKOUTS, START_CHECKOUT } from "../service/money/checkouts";
import { payAhead } from "../service/money/recordClaim";
import { SquareLinks } from "../service/money/squareLinks";
import { SquareRegister } from "../service/money/squareRegister";
import { Refusal } from "../service/routes";
import { Documents } from "../service/zoho/zohoDocuments";
import { collecting, records } from "./paymentLinkStates";
import { shown } from "./quoteStates";
import { demoShowing } from "./recordStates";

/**
 * Derived from `collecting`, so it follows any change to what that returns.
 */
type Desk = Awaited<ReturnType<typeof collecting>>;

/**
 * Used as the owner in `LONG_SALE` and for the larger sales in `list`.
 */
const LONG_NAME = "Bartholomew Vanderbilt-Okonkwo";

/** Sale with the longest texts, in the service's format. */
const LONG_SALE: JSONObject = {
  ...{ id: "co-1", kind: "quote", quoteId: "501", number: "QT-COLUMBUS-2026-000184-R2", currency: "USD" },
  customerName: "Abernathy-Featherstonehaugh Fine Millwork & Restoration of Greater Worthington",
  ...{ total: 1234567.89, applied: 1250, charge: 1233317.89, state: "review", stateTitle: "Needs review" },
  registerInvoice: "QX-000001",
  problem:
    "Square collected $1,200.00 of the $1,233,317.89 charge, and the quote has been changed in Zoho Books since.",
  waiting: "Whoever reviews it finds it in the Plandrel's queue, and gets an email about it.",
  payment: { amount: 1200, tender: "card", date: "2026-01-12", receipt: "D3M0-7C1A-LONG" },
  steps: { paid: true, ordered: false, invoicePaid: false },
  ...{ deal: "pending", mine: false, ownerName: LONG_NAME, createdAt: "2026-01-12T15:04:05Z" },
  ...{ updatedAt: "2026-01-12T15:09:05Z", canCheck: true, canCancel: false },
};

/** Opens a quote, waits until its checkout is loaded, and returns the panel's state after `act`. */
async function atCounter(act: (desk: Desk, register: SquareRegister) => unknown = () => {}): Promise<PanelState> {
  const desk = await collecting(records());
  const register = desk.service.zoho.of(SquareRegister);
  // Removes any sales that were there from the beginning, so `register.all[0]` in the states below
  // is the one added by `start`.
  register.all = [];
  // `isLive` is null until the app has heard from the service. Either answer, true or false, ends
  // the wait.
  await until(() => desk.app.checkouts.isLive !== null);
  await act(desk, register);
  return shown(desk);
}

/**
 * Lets other pending work go on between two looks at the condition. There is no time limit, so a
 * condition that never comes true keeps the caller waiting forever.
 */
async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) await nextTurn();
}

/**
 * Returns only once the app knows of a sale for the quote, so it doesn't suit states in which
 * starting brings none.
 */
async function start({ app, send }: Desk): Promise<void> {
  send.startCheckout("501");
  await until(() => app.checkouts.sale("501") !== null);
}

/** The customer has paid a deposit for another quote, which the app has read. */
async function payForOther({ app, service }: Desk): Promise<void> {
  // The deposit is recorded directly in the service's documents, for quote 502, while the app has
  // 501 open. The app learns of it only through the reading requested below, and the wait ends
  // when a first retainer invoice has arrived.
  const documents = service.zoho.of(Documents);
  payAhead(documents, { ...documents.find("quotes", "502") }, dec("438"), "Cash");
  app.paymentLinks.known.readDepositsIfOld("501");
  await until(() => app.documents.retainerInvoices.count > 0);
}

async function check({ app, send }: Desk): Promise<void> {
  // Needs a started sale. The ID is kept so that the command and the wait concern the same sale.
  const id = app.checkouts.sale("501")?.id ?? "";
  send.checkCheckout(id);
  // Waits for the end of the check and not for its success, so it also returns when the answer was
  // dropped.
  await until(() => !app.checkouts.isBusy(id));
}

/**
 * Waits until reading has ended, whether or not any sales were found.
 */
async function listed({ app, send }: Desk): Promise<void> {
  send.showCheckouts();
  await until(() => !app.checkouts.list.isReading);
}

/**
 * Each entry is a function, so every use gets a fresh desk and no state can affect another.
 * `satisfies` checks the results while keeping the exact keys for those who look states up by
 * name.
 */
export const CHECKOUT_STATES = {
  offered: () => atCounter(),
  /** The quote has shipping. */
  delivery: () =>
    atCounter(async desk => {
      // The charge is changed in the service after the quote was loaded, so the quote has to be
      // refreshed. Comparing with `false` also keeps waiting while there is no selected quote or
      // no shipping, where the expression is undefined.
      const { quotes } = desk.app.documents;
      desk.service.zoho.of(Documents).change("quotes", "501", { shipping_charge: 85 });
      quotes.refreshSelected();
      await until(() => quotes.selected?.shipping?.isZero() === false);
    }),
  ready: () => atCounter(start),
  paidOnOther: () => atCounter(payForOther),
  // The deposit must be read before the sale is started, so that the app already knows of it by
  // then.
  readyPaidOnOther: () => atCounter(desk => payForOther(desk).then(() => start(desk))),
  recording: () =>
    atCounter(async (desk, register) => {
      // The payment is collected, but the check is replaced by one that returns the sale unchanged
      // and the answer to the action is dropped. Both must be set up before `check` sends the
      // action. The final wait is for `paid`, not for the state `completed`, so the panel is
      // caught between payment and completion.
      await start(desk);
      register.collect(register.all[0]?.id);
      desk.service.next(CHECKOUT_ACTION, { answer: "dropped" });
      register.check = sale => sale;
      await check(desk);
      await until(() => desk.app.checkouts.sale("501")?.paid === true);
    }),
  complete: () =>
    atCounter(async (desk, register) => {
      // Runs the same steps as `recording` with nothing held back, and so waits until the sale is
      // completed.
      await start(desk);
      register.collect(register.all[0]?.id);
      await check(desk);
      await until(() => desk.app.checkouts.sale("501")?.state === "completed");
    }),
  // Shows `LONG_SALE`, which belongs to quote 501, the one the wait asks for. Its charge is the
  // total less what was applied, 1,234,567.89 − 1,250 = 1,233,317.89, and its problem text repeats
  // that sum, so these values must be changed together.
  longest: () =>
    atCounter(async (desk, register) => {
      register.isLive = true;
      // The prepared answer must be in place before `read` asks for the quote's sale. `Refusal` is
      // given 200 and a list here, so it serves as an ordinary answer.
      desk.service.always(CHECKOUTS, { answer: new Refusal(200, { live: true, checkouts: [LONG_SALE] }) });
      desk.app.checkouts.read("501");
      await until(() => desk.app.checkouts.sale("501") !== null);
    }),
  /** The sale can't be refreshed, so its steps for taking the payment may be outdated and mustn't be followed. */
  stale: () =>
    atCounter(async desk => {
      // Starting has to succeed first. Only then are the answers dropped, both to the action and
      // to reading the sales.
      await start(desk);
      desk.service.always(CHECKOUTS, { answer: "dropped" });
      desk.service.next(CHECKOUT_ACTION, { answer: "dropped" });
      await check(desk);
    }),
  /** The quote's total has changed since the sale was put on Square Register. */
  outdated: () =>
    atCounter(async desk => {
      await start(desk);
      const { quotes } = desk.app.documents;
      desk.service.zoho.of(Documents).change("quotes", "501", { total: 150 });
      quotes.refreshSelected();
      // The sale stays as it was started while the quote moves to 150. The total isn't a plain
      // number, so its text is compared, and a missing quote simply keeps the wait going.
      await until(() => quotes.selected?.total?.toString() === "150");
    }),
  /** A colleague has taken the sale off Square Register. */
  takenOff: () =>
    atCounter(async (desk, register) => {
      await start(desk);
      for (const sale of register.all) register.cancel(sale);
      // The register was changed behind the app's back, so the app must read again before its sale
      // can become null.
      desk.app.checkouts.read("501");
      await until(() => desk.app.checkouts.sale("501") === null);
    }),
  /** The quote also has an open payment link. */
  linked: () =>
    atCounter(async desk => {
      const { zoho } = desk.service;
      // The link is made in the service without telling the app. The wait below is for the start
      // to end, not for a sale as in `start`, so it also ends if the start is turned down.
      zoho.of(SquareLinks).make(zoho.of(Documents).find("quotes", "501") ?? {}, dec("100"));
      desk.send.startCheckout("501");
      await until(() => !desk.app.checkouts.starts.isStarting("501"));
    }),
  unanswered: () =>
    atCounter(async ({ app, send, service }) => {
      // Drops the answer to the start and also to reading the sales, so the app can't find out
      // from the list whether the sale was made. `start` would wait here for a sale that never
      // becomes known.
      service.next(START_CHECKOUT, { answer: "dropped" });
      service.always(CHECKOUTS, { answer: "dropped" });
      send.startCheckout("501");
      await until(() => !app.checkouts.starts.isStarting("501"));
    }),
  // Doesn't use `atCounter`, because the register must be off before the desk is opened, and `act`
  // would run too late for that.
  notLive: async () => {
    const quiet = records();
    quiet.of(SquareRegister).isLive = false;
    const desk = await collecting(quiet);
    await until(() => desk.app.checkouts.isLive !== null);
    return shown(desk);
  },
  list: () =>
    atCounter(async (desk, register) => {
      // Puts on three sales of one quote with different totals. Those above 300, 12,500.50 and
      // 378, get the long owner name, and the one of 189 gets null.
      const quote = { estimate_id: "502", estimate_number: "QT-502", customer_name: "Ann Smith", currency_code: "USD" };
      for (const total of [189, 12500.5, 378]) register.putOn({ ...quote, total }, total > 300 ? LONG_NAME : null);
      // Cancels one of the three before the list is read, so the list is made from a register with
      // sales in different conditions.
      register.cancel(register.all[1] as never);
      await listed(desk);
    }),
  longList: () =>
    atCounter(async desk => {
      // Makes twelve copies with IDs from `co-0` to `co-11`, so that the rows can be told apart
      // although all else is equal.
      const rows = Array.from({ length: 12 }, (_, at) => ({ ...LONG_SALE, id: `co-${at}` }));
      // `next` goes along with the rows, which makes this the answer of a list that continues.
      desk.service.always(CHECKOUTS, { answer: new Refusal(200, { live: true, checkouts: rows, next: 12 }) });
      await listed(desk);
    }),
  // Nothing is put on the register, which `atCounter` has emptied, so the list is read without any
  // sales.
  emptyList: () => atCounter(listed),
  // Comes from the demo's own records and needs neither a desk nor a register.
  demo: async () => demoShowing("quotes"),
} satisfies Record<string, () => Promise<PanelState>>;
