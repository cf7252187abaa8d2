/*
 * Lets two users work with invoices, sales and pickups at once, while the office changes the same
 * records between their moves. Each task reads the rows afresh from the panel's state, and press
 * turns a chosen row into a position that it clicks after a rest. Wrong hits, lost quantities and
 * refunds that nobody chose end up in faults, with diary telling what led there. begin comes
 * first, then any number of steps. The tasks wait on fake timers, which step moves forward until
 * both users are finished.
 */
import { vi } from "vitest";
import { pickupsState } from "../../app/pickups/pickupsState";
import { refundsOf } from "../../app/refunds/refundsState";
import { squareSalesState } from "../../app/squareSales/squareSalesState";
import type { PanelIntents } from "../../core/panel/panelView";
import type { RefundEditor } from "../../core/refunds/refundView";
import { smallShop } from "../people/quoting";
import { RefundBook } from "../service/money/refundBook";
import { SquareImport } from "../service/money/squareImport";
import { Pickups } from "../service/shop/pickups";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { Chance } from "./chance";
import { Seller } from "./seller";
import { SlowService } from "./slowService";

const SECOND = 1_000;
/** Ms that the pointer rests on a button before the click. */
const RESTS = [0, 200, 3 * SECOND, 40 * SECOND, 100 * SECOND, 300 * SECOND];
/** Ms between moving the pointer and checking what is under it. */
const LOOK = 400;
/**
 * "801" to "812". pile creates these invoices, and the tasks choose from them.
 */
const INVOICES = Array.from({ length: 12 }, (_, place) => String(801 + place));
/**
 * "601" to "612", the sales orders that pile creates.
 */
const ORDERS = Array.from({ length: 12 }, (_, place) => String(601 + place));

/** Row of a sheet as the user sees it: its text, and its buttons from left to right. */
interface Line {
  /**
   * Also serves as the row's identity in press. Of two rows with the same text, the first one is
   * found.
   */
  readonly says: string;
  readonly buttons: readonly { readonly label: string; readonly press: () => void }[];
}

/**
 * Two simulated users choose a row by its text, point at it and click later. A click must hit the chosen row, even if
 * the rows have moved. Needs fake timers.
 */
export class HandDay {
  readonly diary: string[] = [];
  /**
   * Stays empty as long as each click and refund was as intended.
   */
  readonly faults: string[] = [];
  /** Refunds that the users chose, as invoice and items. */
  private readonly meant = new Set<string>();
  private readonly chance: Chance;
  private readonly service: SlowService;
  private readonly sellers: readonly Seller[];
  /**
   * Counts the office's turns, which gives each new sale an ID of its own.
   */
  private marks = 0;
  /** Counts customers, to choose the invoice to refund. Both users may refund the same invoice. */
  private customers = 0;

  constructor(seed: number) {
    this.chance = new Chance(seed);
    // Both users share this service, so each of them meets the changes that the other makes.
    this.service = new SlowService(pile(), this.chance);
    this.sellers = ["FRONT-DESK", "BACK-OFFICE"].map(device => new Seller(this.service, device));
    // Ticks both panels every 30 seconds of fake time. The interval is never cleared here, so it
    // lasts as long as the fake timers do.
    setInterval(() => {
      for (const { app } of this.sellers) app.tick();
    }, 30 * SECOND);
  }

  async begin(): Promise<void> {
    for (const seller of this.sellers) seller.send("switchMode", "invoices");
    await vi.advanceTimersByTimeAsync(60 * SECOND);
  }

  /** Both users work at the same time. */
  async step(): Promise<void> {
    this.customers += 1;
    let isOver = false;
    // Awaiting the work directly would hang: its pauses end only when the loop below advances the
    // clock. finally sets the flag even if a task fails, so the loop ends in that case too.
    void Promise.all(this.sellers.map(seller => this.work(seller))).finally(() => (isOver = true));
    while (!isOver) await vi.advanceTimersByTimeAsync(10 * SECOND);
    // Compares the refunds in the book with the chosen ones, whichever user made them.
    for (const { invoiceID, lines } of this.service.zoho.of(RefundBook).all) {
      const given = `${invoiceID}: ${told(lines)}`;
      if (!this.meant.has(given)) this.faults.push(`Nobody meant the refund of ${given}`);
    }
  }

  private async work(seller: Seller): Promise<void> {
    // refund stands here twice, so it comes up in half of the draws.
    const task = this.chance.one([this.claim, this.handOver, this.refund, this.refund]);
    await task.call(this, seller);
    // Ends the aiming that press began, also when a task returned early.
    seller.send("aimAtRow", false);
  }

  private async claim(seller: Seller): Promise<void> {
    const invoice = this.chance.one(INVOICES);
    seller.look("invoices", invoice);
    await this.pass(2 * SECOND);
    seller.send("openSquareClaim");
    await this.pass(3 * SECOND);
    await this.press(seller, () => claimLines(seller), /^Claim this sale/);
    await this.pass(5 * SECOND);
    seller.send("closeSquareClaim");
  }

  private async handOver(seller: Seller): Promise<void> {
    seller.send("showPickups");
    await this.pass(3 * SECOND);
    // Counts down to 0 inclusive, so a draw of 2 gives three presses.
    for (let turns = this.chance.below(4); turns >= 0; turns -= 1) {
      await this.press(seller, () => pickupLines(seller), /^(Mark picked up|Release hold)/);
      await this.pass(this.chance.one([0, 500, 5 * SECOND]));
    }
    seller.send("closePickups");
  }

  private async refund(seller: Seller): Promise<void> {
    // The count rises before the tasks start, so the first step refunds "802" and the twelfth
    // starts over at "801".
    const invoice = INVOICES[this.customers % INVOICES.length] ?? "";
    seller.look("invoices", invoice);
    await this.pass(2 * SECOND);
    seller.send("openRefund", invoice);
    await this.pass(3 * SECOND);
    const quantity = this.chance.one(["1", "2"]);
    // The quantity is part of the button's action, so this one click types it into the row.
    const line = await this.press(seller, () => refundLines(seller, quantity), /^Refund/);
    if (!line) return;
    seller.send("refundReason", invoice, "Damaged");
    await this.pass(this.chance.one(RESTS));
    if (editorOf(seller)?.canPlanAgain) {
      seller.send("planRefundAgain", invoice);
      await this.pass(3 * SECOND);
    }
    // Read again because the pauses and the new plan may have changed the editor.
    const editor = editorOf(seller);
    const chosen = (editor?.lines ?? []).filter(each => each.quantity !== "0");
    const isThere = chosen.some(each => each.name === line && each.quantity === quantity);
    // A quantity may vanish if the editor gives a reason, as a problem or a block. Vanishing
    // without one is a fault.
    if (editor && !isThere && editor.problem === null && editor.blocked === null) {
      this.faults.push(`${quantity} of ${line} was typed for ${invoice}, and doesn't stand there any more`);
    }
    // Records what the editor shows just before the start, not what was typed, because that is
    // what the user agrees to. The text must match the one built in step, such as "802: 1 Cabinet
    // B30_WS".
    this.meant.add(`${invoice}: ${told(chosen)}`);
    seller.send("startRefund", invoice);
    await this.pass(10 * SECOND);
  }

  /** Clicks a matching button, and returns the text of its row. Null if there was nothing to click. */
  private async press(seller: Seller, lines: () => readonly Line[], label: RegExp): Promise<string | null> {
    // Takes a function instead of a list, because the rows must be read anew after each pause.
    const isWanted = ({ buttons }: Line) => buttons.some(button => label.test(button.label));
    const aimed = this.chance.one(lines().filter(isWanted));
    if (!aimed) return null;
    // No row stands at -1, so the loop looks at least once.
    let place = -1;
    // Follows the row if it moves while the pointer approaches.
    for (let looks = 0; looks < 3 && lines()[place]?.says !== aimed.says; looks += 1) {
      place = lines().findIndex(({ says }) => says === aimed.says);
      seller.send("aimAtRow", true);
      await this.pass(LOOK);
    }
    // Gives up if the row has gone, still moves after three looks, or has lost its button.
    const seen = lines()[place];
    if (seen?.says !== aimed.says || !isWanted(seen)) return null;
    // From here on only the position counts, as for a resting pointer. The row isn't searched for
    // again, so one that moves during the rest leads to a click on its successor.
    const button = seen.buttons.findIndex(each => label.test(each.label));
    await this.pass(this.chance.one(RESTS));
    const met = lines()[place];
    const pressed = met?.buttons[button];
    if (!pressed) return null;
    this.diary.push(`${this.sellers.indexOf(seller)} presses ${pressed.label} at ${met.says}`);
    // The click goes ahead even after a fault, so its consequences show up in later checks.
    if (met.says !== aimed.says || !label.test(pressed.label)) {
      this.faults.push(`${aimed.says} was aimed at, and ${pressed.label} of ${met.says} was hit`);
    }
    pressed.press();
    return aimed.says;
  }

  /** Waits, while the office may change records. */
  private async pass(time: number): Promise<void> {
    // The office acts before the wait, which gives the panels that time to notice the change.
    if (this.chance.happens(0.3)) this.office();
    await new Promise(done => setTimeout(done, time));
  }

  private office(): void {
    const { zoho } = this.service;
    const [square, pickups, refunds] = [zoho.of(SquareImport), zoho.of(Pickups), zoho.of(RefundBook)];
    this.marks += 1;
    // Drawn on every turn, though some happenings use neither. Both are looked up now, so the
    // change applies to current records.
    const [sale, order] = [this.chance.one(square.sales), this.chance.one(pickups.all)];
    const happenings: { readonly [what: string]: () => void } = {
      "rings up a sale": () => {
        if (!sale) return;
        // The first turn of the office would give "sq-5001".
        const id = `sq-${5_000 + this.marks}`;
        const tenders = [{ paymentId: id, amount: 10_000, sourceType: "CARD" }];
        // Copies an existing sale but resets its state and claim, so that the copy can be claimed
        // even if the original is taken. It goes to the front, which shifts the others down by one
        // place.
        square.sales = [{ ...sale, id, tenders, amount: 10_000, state: "unclaimed", claim: null }, ...square.sales];
      },
      "clears a sale": () => sale?.state === "unclaimed" && square.changeSale(sale, { state: "manual" }),
      "holds an order": () => pickups.change(order?.salesorderId, { state: "held", holdReason: "Balance due" }),
      "has refunds carried on": () => {
        // Checks all refunds five times over, so that a refund of several stages can advance
        // without the users.
        for (let steps = 0; steps < 5; steps += 1) for (const refund of refunds.all) refunds.check(refund);
      },
      "brings an order forward": () => pickups.change(order?.salesorderId, { shipmentDate: "2026-01-02" }),
    };
    const what = this.chance.one(Object.keys(happenings));
    this.diary.push(`The office ${what}`);
    happenings[what]?.();
  }
}

/**
 * Null if no document is shown or the shown one has no open refund.
 */
function editorOf({ app }: Seller): RefundEditor | null {
  return (app.shownDocument && refundsOf(app, app.shownDocument)?.editor) ?? null;
}

/** Sorted list of items, such as "1 Cabinet B30_WS". */
function told(lines: readonly { readonly quantity: unknown; readonly name: string }[]): string {
  // Sorting makes the order of the lines irrelevant, and the template turns 1 and "1" into the
  // same text. Both matter because editor and refund book are compared as strings.
  return lines
    .map(({ quantity, name }) => `${quantity} ${name}`)
    .toSorted()
    .join(", ");
}

/**
 * A sale that can't be claimed stays in the list without a button, so that positions match the
 * sheet.
 */
function claimLines(seller: Seller): readonly Line[] {
  const claim = squareSalesState(seller.app)?.claim;
  return (claim?.sales ?? []).map(({ id, name, canClaim, canClear, busy }) => ({
    says: name,
    buttons: canClaim && !canClear && !busy ? [button(seller, "Claim this sale", "claimSquareSale", id)] : [],
  }));
}

/**
 * Section titles count as rows without buttons, since they take up space and shift the orders
 * below them. Each button carries the revision of its row at the time of reading, so a click sends
 * the one shown at that moment.
 */
function pickupLines(seller: Seller): readonly Line[] {
  return (pickupsState(seller.app)?.sections ?? []).flatMap(({ title, rows }) => [
    { says: title, buttons: [] },
    ...rows.map(({ id, name, revision, actions }) => ({
      says: name,
      buttons: actions.map(({ action, label }) => button(seller, label, "pickupAction", id, action, "Later", revision)),
    })),
  ]);
}

/**
 * Empty without an editor, in which case press finds nothing to click.
 */
function refundLines(seller: Seller, quantity: string): readonly Line[] {
  const editor = editorOf(seller);
  return (editor?.lines ?? []).map(({ id, name }) => ({
    says: name,
    buttons: [button(seller, "Refund", "refundLine", editor?.invoiceID ?? "", id, "quantity", quantity)],
  }));
}

/**
 * The type parameter ties the arguments to the named intent, so a wrong argument fails to compile.
 * Nothing is sent until press is called.
 */
function button<Name extends keyof PanelIntents>(
  seller: Seller,
  label: string,
  name: Name,
  ...args: Parameters<PanelIntents[Name]>
): Line["buttons"][number] {
  return { label, press: () => seller.send(name, ...args) };
}

function pile(): ZohoRecords {
  const zoho = smallShop();
  const [documents, [cabinet = {}, filler = {}]] = [zoho.of(Documents), zoho.items];
  // Two pieces of each item allow a refund of either 1 or 2. Line IDs extend the invoice's ID:
  // "801" has the lines "8011" and "8012".
  const sale = (id: string) => ({
    line_items: [zohoLine(`${id}1`, cabinet, 2), zohoLine(`${id}2`, filler, 2)],
    ...{ total: 300, balance: 100, status: "partially_paid" },
  });
  documents.set(
    "invoices",
    INVOICES.map(id => zohoDocument("invoices", id, sale(id))),
  );
  // Each invoice gets a card payment, "1801" for "801". The 200 applied is the total of 300 less
  // the balance of 100, so the amounts agree.
  documents.set(
    "paymentsReceived",
    INVOICES.map(id =>
      zohoDocument("paymentsReceived", `1${id}`, {
        ...{ payment_mode: "Credit Card", invoices: [{ invoice_id: id, amount_applied: 200 }] },
      }),
    ),
  );
  documents.set(
    "salesOrders",
    ORDERS.map(id => zohoDocument("salesOrders", id, { status: "open" })),
  );
  return zoho;
}
