import { type BooksNamesake, booksNamesake } from "../../core/newCustomers/crmImport";
import { clock, stopwatch } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";

/** In milliseconds. As long as it takes to fill in the rest of a form. */
const HOLDS_FOR = 60_000;

/** Whom Books has by the name of a new customer. It is asked while their form is still being typed, so that nobody waits. */
export class Namesakes {
  private last: {
    readonly name: string;
    readonly age: () => number;
    readonly found: Promise<BooksNamesake | null>;
  } | null = null;

  constructor(private readonly connection: ConnectionModel) {}

  find(name: string): Promise<BooksNamesake | null> {
    const { last } = this;
    if (last?.name === name && last.age() < HOLDS_FOR) return last.found;
    const { zoho } = this.connection;
    const { signal } = new AbortController(); // Whoever leaves the form may come back to it.
    const found = zoho ? booksNamesake({ ...zoho, signal, now: clock.now }, name) : Promise.resolve(null);
    this.last = { name, age: stopwatch(), found };
    found.catch(() => this.forget());
    return found;
  }

  forget(): void {
    this.last = null;
  }
}
