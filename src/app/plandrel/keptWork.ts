import type { ConnectionModel } from "./connectionModel";

/** Keeps what somebody was at while the app doesn't work with their organization: until they sign in again, or leave the demo. */
export class KeptWork<Work> {
  /** Whose records can be worked with now. */
  private organizationID: string | null = null;
  /** By organization. */
  private readonly kept = new Map<string, Work>();

  constructor(private readonly connection: ConnectionModel) {}

  get isHolding(): boolean {
    return this.kept.size > 0;
  }

  /** Before all is reset. Null: there was nothing. */
  put(work: Work | null): void {
    if (this.organizationID !== null && work !== null) this.kept.set(this.organizationID, work);
    this.organizationID = null;
  }

  /** Once the app works with an organization. Another one's work waits until the person works there again. */
  takeBack(): Work | null {
    const organizationID = this.connection.zoho?.organizationID ?? null;
    this.organizationID = organizationID;
    if (organizationID === null) return null;
    const work = this.kept.get(organizationID) ?? null;
    this.kept.delete(organizationID);
    return work;
  }

  forget(): void {
    this.kept.clear();
  }
}
