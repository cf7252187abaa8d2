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

/** Keeps unfinished work in memory until the same user opens the same organization again. */
export class KeptWork<Work> {
  /** Current organization and sign-in. Null while no organization is open, as in the demo. */
  private place: Place | null = null;
  private kept: readonly Kept<Work>[] = [];

  constructor(private readonly connection: ConnectionModel) {}

  get isHolding(): boolean {
    return this.kept.length > 0;
  }

  /**
   * Unfinished work that is stored while the user is signed out or in the demo. Always empty while an organization is
   * open.
   */
  get waiting(): readonly Work[] {
    return this.connection.zoho ? [] : this.kept.map(({ work }) => work);
  }

  /** Adds `work` to the stored unfinished work. If `work` is null, adds nothing. Called before the models are reset. */
  put(work: Work | null): void {
    const { place } = this;
    if (place && work !== null) this.kept = [...this.kept, { ...place, work, person: this.connection.person }];
    this.place = null;
  }

  /** Removes and returns the stored work of the current user and organization. Null if there is none. */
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
