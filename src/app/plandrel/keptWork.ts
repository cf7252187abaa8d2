import type { ConnectionModel } from "./connectionModel";

interface Place {
  readonly organizationID: string;
  readonly signIn: number;
}

interface Kept<Work> extends Place {
  readonly work: Work;
  /** Email address of the user. Null if the account was never loaded. */
  readonly person: string | null;
}

/**
 * Stores unfinished work when the app leaves the company's records, until the same user returns to the same
 * organization.
 */
export class KeptWork<Work> {
  /** Organization and sign-in in use. Null in the demo and while signed out. */
  private place: Place | null = null;
  private kept: readonly Kept<Work>[] = [];

  constructor(private readonly connection: ConnectionModel) {}

  get isHolding(): boolean {
    return this.kept.length > 0;
  }

  /**
   * Stored work that the user can still return to. Empty while an organization is open, because the rest then belongs
   * to another user or organization.
   */
  get waiting(): readonly Work[] {
    return this.connection.zoho ? [] : this.kept.map(({ work }) => work);
  }

  /** Stores unfinished work before the models are reset. Null if there is none. */
  put(work: Work | null): void {
    const { place } = this;
    if (place && work !== null) this.kept = [...this.kept, { ...place, work, person: this.connection.person }];
    this.place = null;
  }

  /** Returns the stored work of the current user and organization, or null. Other work stays stored. */
  takeBack(): Work | null {
    const { zoho, signIn, person } = this.connection;
    this.place = zoho && signIn !== null ? { organizationID: zoho.organizationID, signIn } : null;
    const found = this.kept.find(
      each =>
        each.organizationID === this.place?.organizationID &&
        (each.signIn === signIn || (person !== null && each.person === person)),
    );
    this.kept = this.kept.filter(each => each !== found);
    return found?.work ?? null;
  }

  forget(): void {
    this.kept = [];
  }
}
