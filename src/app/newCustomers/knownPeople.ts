import { type CRMMatch, matchOf } from "../../core/newCustomers/crmConversion";
import { crmAccountsNamed, crmContactsWith } from "../../core/newCustomers/crmFinds";
import { type BooksNamesake, booksNamesake } from "../../core/newCustomers/crmImport";
import { CRMLead, type CRMLeadInput } from "../../core/newCustomers/crmLead";
import { trim } from "../../core/values/text";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, stopwatch } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";

/** Ms for which an answer from Zoho is reused: long enough to fill in the form and add the items. */
const HOLDS_FOR = 600_000;

type Ask<Found> = (source: ZohoSource, wanted: string) => Promise<Found>;

/** Existing records in Zoho that may be the new customer. */
interface Known {
  readonly inBooks: BooksNamesake | null;
  /** Existing customer in the CRM who may be the new customer. Null if no customer matches, or several. */
  readonly inCRM: CRMMatch | null;
}

/** Searches Zoho for the new customer while the form is being filled in, so that Create needn't wait. */
export class KnownPeople {
  private readonly namesake: LastAnswer<BooksNamesake | null>;
  private readonly accounts: LastAnswer<Awaited<ReturnType<typeof crmAccountsNamed>>>;
  private readonly contacts: LastAnswer<Awaited<ReturnType<typeof crmContactsWith>>>;

  constructor(connection: ConnectionModel) {
    this.namesake = new LastAnswer(connection, booksNamesake, null);
    this.accounts = new LastAnswer(connection, crmAccountsNamed, []);
    this.contacts = new LastAnswer(connection, crmContactsWith, []);
  }

  /**
   * Starts to search Zoho for existing records of this customer while the user is still typing. Ignores errors, because
   * `find` searches again.
   */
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
      this.namesake.to(name).catch(() => this.namesake.to(name)), // Retries once, because the first request may have failed during typing.
      this.accounts.to(name).catch(() => []), // A failure is ignored, because the CRM is asked again before the lead is converted.
      this.contacts.to(trim(person.email)).catch(() => []),
    ]);
    return { inBooks, inCRM: matchOf(accounts, contacts) };
  }

  forget(): void {
    for (const answer of [this.namesake, this.accounts, this.contacts]) answer.forget();
  }
}

/** Caches Zoho's answer to the latest search, including a request in flight. */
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
    const { signal } = new AbortController(); // Never cancelled, since the user may return to the form.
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
