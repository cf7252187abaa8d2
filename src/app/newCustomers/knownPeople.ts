import { type CRMMatch, matchOf } from "../../core/newCustomers/crmConversion";
import { crmAccountsNamed, crmContactsWith } from "../../core/newCustomers/crmFinds";
import { type BooksNamesake, booksNamesake } from "../../core/newCustomers/crmImport";
import { CRMLead, type CRMLeadInput } from "../../core/newCustomers/crmLead";
import { trim } from "../../core/values/text";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, stopwatch } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";

/** In milliseconds. As long as it takes to fill in the rest of the form, and to put the items on the quote after that. */
const HOLDS_FOR = 600_000;

type Ask<Found> = (source: ZohoSource, wanted: string) => Promise<Found>;

/** Whom Zoho has already who may be the new customer. */
interface Known {
  readonly inBooks: BooksNamesake | null;
  /** Also null where somebody has to choose between several. */
  readonly inCRM: CRMMatch | null;
}

/** Zoho is asked for the new customer while their form is still being typed, so that nobody waits for it. */
export class KnownPeople {
  private readonly namesake: LastAnswer<BooksNamesake | null>;
  private readonly accounts: LastAnswer<Awaited<ReturnType<typeof crmAccountsNamed>>>;
  private readonly contacts: LastAnswer<Awaited<ReturnType<typeof crmContactsWith>>>;

  constructor(connection: ConnectionModel) {
    this.namesake = new LastAnswer(connection, booksNamesake, null);
    this.accounts = new LastAnswer(connection, crmAccountsNamed, []);
    this.contacts = new LastAnswer(connection, crmContactsWith, []);
  }

  /** For whoever is still typing. What fails is asked again when it is needed. */
  lookAhead(person: CRMLeadInput, isEmailTyped: boolean): void {
    const name = CRMLead.displayName(person);
    const looks = [
      this.namesake.to(name),
      this.accounts.to(name),
      isEmailTyped && this.contacts.to(trim(person.email)),
    ];
    void Promise.allSettled(looks);
  }

  async find(person: CRMLeadInput): Promise<Known> {
    const name = CRMLead.displayName(person);
    const [inBooks, accounts, contacts] = await Promise.all([
      this.namesake.to(name).catch(() => this.namesake.to(name)), // It may have failed while somebody typed.
      this.accounts.to(name).catch(() => []), // The CRM is asked again before the lead is converted.
      this.contacts.to(trim(person.email)).catch(() => []),
    ]);
    return { inBooks, inCRM: matchOf(accounts, contacts) };
  }

  forget(): void {
    for (const answer of [this.namesake, this.accounts, this.contacts]) answer.forget();
  }
}

/** What Zoho has answered to a question last, or is about to. */
class LastAnswer<Found> {
  private last: { readonly wanted: string; readonly age: () => number; readonly found: Promise<Found> } | null = null;

  constructor(
    private readonly connection: ConnectionModel,
    private readonly ask: Ask<Found>,
    private readonly nothing: Found,
  ) {}

  to(wanted: string): Promise<Found> {
    const { last } = this;
    const { zoho } = this.connection;
    if (last?.wanted === wanted && last.age() < HOLDS_FOR) return last.found;
    if (wanted === "" || !zoho) return Promise.resolve(this.nothing);
    const { signal } = new AbortController(); // Whoever leaves the form may come back to it.
    const found = this.ask({ ...zoho, signal, now: clock.now }, wanted);
    this.last = { wanted, age: stopwatch(), found };
    found.catch(() => {
      if (this.last?.found === found) this.forget();
    });
    return found;
  }

  forget(): void {
    this.last = null;
  }
}
