import type { CRMMatch } from "../../core/newCustomers/crmConversion";
import { findCRMMatch } from "../../core/newCustomers/crmFinds";
import { type BooksNamesake, booksNamesake } from "../../core/newCustomers/crmImport";
import { CRMLead, type CRMLeadInput } from "../../core/newCustomers/crmLead";
import { clock, stopwatch } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";

/** In milliseconds. As long as it takes to fill in the rest of a form. */
const HOLDS_FOR = 60_000;

/** Whom Zoho has already who may be the new customer. */
interface Known {
  readonly inBooks: BooksNamesake | null;
  readonly inCRM: CRMMatch | null;
}

/** Zoho is asked for the new customer while their form is still being typed, so that nobody waits for it. */
export class KnownPeople {
  private last: { readonly who: string; readonly age: () => number; readonly found: Promise<Known> } | null = null;

  constructor(private readonly connection: ConnectionModel) {}

  find(person: CRMLeadInput): Promise<Known> {
    const who = JSON.stringify([CRMLead.displayName(person), person.email]);
    const { last } = this;
    if (last?.who === who && last.age() < HOLDS_FOR) return last.found;
    const found = this.ask(person);
    this.last = { who, age: stopwatch(), found };
    found.catch(() => this.forget());
    return found;
  }

  forget(): void {
    this.last = null;
  }

  private async ask(person: CRMLeadInput): Promise<Known> {
    const { zoho } = this.connection;
    if (!zoho) return { inBooks: null, inCRM: null };
    const { signal } = new AbortController(); // Whoever leaves the form may come back to it.
    const source = { ...zoho, signal, now: clock.now };
    const [inBooks, inCRM] = await Promise.all([
      booksNamesake(source, CRMLead.displayName(person)),
      findCRMMatch(source, person).catch(() => null), // It is asked again before the lead is converted.
    ]);
    return { inBooks, inCRM };
  }
}
