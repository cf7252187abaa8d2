import { type NewCustomer, newCustomer } from "../../core/newCustomers/newCustomer";
import { NewCustomerForm } from "../../core/newCustomers/newCustomerForm";
import { normalizedName } from "../../core/quote/books/customerIdentity";
import { deepEqual } from "../../core/values/equal";
import { stopwatch } from "../http/runtime";
import { LANDS_WITHIN } from "../quote/books/quoteSending";
import { NeedsPerson, type WayOut } from "./wayOut";

/** Where a try for this customer has ended, and what the person has decided there. */
interface End {
  readonly of: NewCustomer;
  readonly needsPerson: NeedsPerson | null;
  readonly agreed: WayOut | null;
}

/** What is known of earlier attempts to make a new customer, for the next one. */
export class Attempts {
  private end: End | null = null;
  /** The time since the last write was given up. Null before there was one. */
  private sinceGivenUp: (() => number) | null = null;

  constructor(
    private readonly customer: () => NewCustomer | null,
    /** The names of those of whom a lead was made, or may have been, and what quotes Books has refused. */
    private readonly tried: Set<string>,
  ) {}

  /** By these the customer is known again. Without the email it may be somebody else. */
  get names(): readonly [name: string, withEmail: string] {
    const { form } = this.customer() ?? newCustomer();
    const name = NewCustomerForm.displayName(form);
    return [name, `${name} ${form.email}`];
  }

  /** A lead was made of them, or may have been, for this quote or for another one. */
  get wasTried(): boolean {
    return this.names.some(name => this.has(name));
  }

  /** Where the last try has ended, for as long as that is true of the customer. */
  get needsPerson(): NeedsPerson | null {
    return this.isEndOfCurrent ? (this.end?.needsPerson ?? null) : null;
  }

  /** What the form says of it, beside the way out. Once that has changed, nobody has to read it any more. */
  get endNote(): string | null {
    return this.end?.needsPerson?.message ?? null;
  }

  /** The way out that the person has taken. */
  get agreed(): WayOut | null {
    return this.end?.agreed ?? null;
  }

  /** Zoho may still carry out a write that got no answer. */
  get mayStillLand(): boolean {
    return this.sinceGivenUp !== null && this.sinceGivenUp() < LANDS_WITHIN;
  }

  /** The customer is about to be made. What was agreed to for another one doesn't count. */
  started(): void {
    if (!this.isEndOfCurrent) this.end = null;
  }

  /** They were made, or couldn't be. */
  ended(error: unknown): void {
    const of = this.customer();
    const needsPerson = error instanceof NeedsPerson ? error : null;
    const agreed = error && !needsPerson && this.agreed?.kind === "match" ? this.agreed : null; // It is still the same person.
    this.end = of && (needsPerson || agreed) ? { of, needsPerson, agreed } : null;
  }

  agree(agreed: WayOut): void {
    const { needsPerson } = this;
    const of = this.customer();
    this.end = of && { of, needsPerson, agreed };
  }

  /** A write got no answer. */
  inDoubt(): void {
    this.sinceGivenUp = stopwatch();
  }

  has(what: string): boolean {
    return this.tried.has(normalizedName(what));
  }

  remember(what: string): void {
    this.tried.add(normalizedName(what));
  }

  forget(names: readonly string[]): void {
    for (const name of names) this.tried.delete(normalizedName(name));
  }

  /** The composer is emptied. Whom it has tried to make is known until the app ends. */
  reset(): void {
    this.end = null;
  }

  private get isEndOfCurrent(): boolean {
    const { end } = this;
    const current = this.customer();
    return current !== null && current.progress === end?.of.progress && isSamePerson(current, end.of);
  }
}

function isSamePerson(one: NewCustomer, other: NewCustomer): boolean {
  return deepEqual(NewCustomerForm.leadInput(one.form), NewCustomerForm.leadInput(other.form));
}
