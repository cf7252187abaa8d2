import type { ConnectionModel } from "./connectionModel";

interface Place {
  readonly organizationID: string;
  readonly signIn: number;
}

interface Kept<Work> extends Place {
  readonly work: Work;
  /** Null when their account could never be read. */
  readonly person: string | null;
}

/** Keeps what somebody was at until they work with the same organization again: signed in, and out of the demo. */
export class KeptWork<Work> {
  /** Where the app works now, or null. */
  private place: Place | null = null;
  private kept: readonly Kept<Work>[] = [];

  constructor(private readonly connection: ConnectionModel) {}

  get isHolding(): boolean {
    return this.kept.length > 0;
  }

  /** While nobody works here. Later what is still kept is another person's or another organization's. */
  get waiting(): readonly Work[] {
    return this.connection.zoho ? [] : this.kept.map(({ work }) => work);
  }

  /** Before all is reset. Null: there was nothing. */
  put(work: Work | null): void {
    const { place } = this;
    if (place && work !== null) this.kept = [...this.kept, { ...place, work, person: this.connection.person }];
    this.place = null;
  }

  /** Once the app works with an organization. What is another person's or another organization's goes on waiting. */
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
