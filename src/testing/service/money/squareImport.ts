import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { smallestUnits } from "../../../core/squareSales/sale/squareMoney";
import type { JSONObject } from "../../../core/values/json";
import { nth } from "../company/companyContacts";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { recordClaim, takeBack } from "./recordClaim";

const SALES = 32;
const FIRST_SALE = Date.UTC(2026, 0, 5, 20);
const QUARTER = 900_000;
const AMOUNTS = [10_625, 4_250, 18_975, 129_900, 2_499, 10_625, 63_040];

/** Sale that staff entered directly on Square Register. Amounts are in cents. */
export interface RungSale {
  readonly id: string;
  readonly amount: number;
  readonly paidAt: number;
  readonly tenders: readonly { readonly paymentId: string; readonly amount: number; readonly sourceType: string }[];
  readonly state: "unclaimed" | "claiming" | "claimed" | "manual";
  readonly isPosted: boolean;
  readonly claim: SaleClaimRow | null;
  /** Increases with each change. */
  readonly revision: number;
}

export interface SaleClaimRow {
  readonly byName: unknown;
  readonly byMe: boolean;
  readonly customerId: unknown;
  readonly target: { readonly kind: "invoice" | "quote"; readonly id: string; readonly number: unknown };
}

/** Problem that a person has to resolve. `subject` is missing if the problem is about one of `sales`. */
export interface Review {
  readonly id: string;
  readonly kind: string;
  readonly subjectId: string;
  readonly subject?: JSONObject;
  readonly code: string;
  readonly message: string;
  readonly actions: readonly string[];
  readonly resolvedAt: number | null;
  readonly resolution: string | null;
  readonly revision: number;
}

export class SquareImport {
  /** Newest first. */
  sales: readonly RungSale[];
  /** Oldest first. */
  reviews: readonly Review[];
  /** Permissions of the signed-in user. */
  can = { resolve: true, recover: true };
  /** Reason why the service can't record sales now, or null. */
  trouble: string | null = null;
  /** True shortly before maintenance, when the service accepts no claims. */
  isDraining = false;
  /**
   * Simulated state of Books. "slow" leaves claims pending. "stops" interrupts a claim before its payment is recorded,
   * "stops late" afterwards.
   */
  books: "answers" | "slow" | "stops" | "stops late" = "answers";
  private readonly payments = new Map<string, string>();

  constructor(private readonly zoho: ZohoRecords) {
    const invoices = zoho.of(Documents).all("invoices");
    const owed = invoices.flatMap(({ balance }) => smallestUnits(fieldAmount(balance), "USD") || []);
    // Every third sale has exactly the balance of an invoice.
    this.sales = Array.from({ length: SALES }, (_, place) => rungSale(place, owed[place / 3] ?? nth(AMOUNTS, place)));
    this.reviews = reviewsOf(this.sales);
  }

  sale(id: unknown): RungSale | undefined {
    return this.sales.find(sale => sale.id === id);
  }

  review(id: unknown): Review | undefined {
    return this.reviews.find(review => review.id === id);
  }

  openReviewOf(saleID: string): Review | undefined {
    return this.reviews.find(({ subjectId, resolvedAt }) => subjectId === saleID && resolvedAt === null);
  }

  changeSale(sale: RungSale, changes: Partial<RungSale>): void {
    const changed = { ...sale, ...changes, revision: sale.revision + 1 };
    this.sales = this.sales.map(each => (each.id === sale.id ? changed : each));
  }

  resolve(review: Review, resolution: string): void {
    const changed = { ...review, resolution, resolvedAt: Date.now(), revision: review.revision + 1 };
    this.reviews = this.reviews.map(each => (each.id === review.id ? changed : each));
  }

  begin(sale: RungSale, claim: SaleClaimRow): void {
    this.changeSale(sale, { state: "claiming", claim });
  }

  /** Claims a sale, and records its payment if Books doesn't have it yet. */
  claim(sale: RungSale, claim: SaleClaimRow): void {
    this.record(sale, claim);
    this.changeSale(sale, { state: "claimed", claim });
  }

  /** Records the payment in Books. Tests also use this for a payment that a person enters by hand. */
  record({ id, amount }: RungSale, { target }: SaleClaimRow): void {
    if (!this.isInBooks(id)) this.payments.set(id, recordClaim(this.zoho, amount, target));
  }

  isInBooks(saleID: string): boolean {
    return this.payments.has(saleID);
  }

  /** Returns false if the recorded payment has been used already. */
  undo(sale: RungSale): boolean {
    const payment = this.payments.get(sale.id);
    if (payment !== undefined && !takeBack(this.zoho, payment)) return false;
    this.payments.delete(sale.id);
    this.changeSale(sale, { state: "unclaimed", claim: null });
    return true;
  }

  stop(sale: RungSale, claim: SaleClaimRow): void {
    if (this.books === "stops late") this.record(sale, claim);
    this.changeSale(sale, { state: "claiming", claim });
    this.reviews = [...this.reviews, stoppedClaim(this.reviews.length + 1, sale.id, claim)];
  }
}

function rungSale(place: number, amount: number): RungSale {
  const id = `sq-${1000 + place}`;
  const half = Math.floor(amount / 2);
  const isSplit = place % 5 === 3;
  const tenders = isSplit
    ? [tender(id, amount - half, "CARD"), tender(`${id}-2`, half, "CASH")]
    : [tender(id, amount, nth(["CARD", "CASH", "CARD", "WALLET"], place))];
  const paidAt = FIRST_SALE - place * QUARTER;
  return { id, amount, paidAt, tenders, state: "unclaimed", isPosted: place > 12, claim: null, revision: 1 };
}

function tender(paymentId: string, amount: number, sourceType: string) {
  return { paymentId, amount, sourceType };
}

function review(place: number, facts: Pick<Review, "kind" | "subjectId" | "code" | "message" | "actions">): Review {
  const id = `00000000-0000-4000-8000-${String(place).padStart(12, "0")}`;
  return { id, resolvedAt: null, resolution: null, revision: 1, ...facts };
}

function stoppedClaim(place: number, subjectId: string, { byName, target }: SaleClaimRow): Review {
  return review(place, {
    ...{ kind: "payment", subjectId, code: "claim_interrupted" },
    message: `${byName}’s claim of this sale for ${target.kind} ${target.number} stopped part way.`,
    actions: ["finish_claim", "undo_claim", "settle_claim"],
  });
}

/** One review of each kind, and one of a kind that this version of the app doesn't know. */
function reviewsOf(sales: readonly RungSale[]): readonly Review[] {
  const payout = { kind: "payout", amount: -5_000, currency: "USD", arrivalDate: "2026-01-05", state: "paid" };
  const checkout = { kind: "checkout", amount: 42_500, currency: "USD", number: "QT-00007", customerName: "Ann Smith" };
  return [
    review(1, {
      ...{ kind: "payment", subjectId: nth(sales, 1).id, code: "possible_duplicate" },
      message: "A payment in Zoho Books of the same day has the same amount.",
      actions: ["not_duplicate", "already_in_books", "claim"],
    }),
    {
      ...review(2, {
        ...{ kind: "payout", subjectId: "po-1", code: "payout_total" },
        message: "This Square payout is negative: a refund paid back to Square.",
        actions: ["resolve", "already_in_books"],
      }),
      subject: payout,
    },
    {
      ...review(3, {
        ...{ kind: "checkout", subjectId: "checkout-7", code: "amount_mismatch" },
        message: "Square collected $150.00 of the $425.00 charge.",
        actions: ["resolve"],
      }),
      subject: { ...checkout, state: "review" },
    },
    review(4, {
      ...{ kind: "shopify_order", subjectId: "QX-1042", code: "unpaid" },
      message: "This online order was paid at the counter.",
      actions: ["match"],
    }),
  ];
}
