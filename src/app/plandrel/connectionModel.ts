import { makeOrganization, type Organization } from "../../core/zoho/organization";
import type { PreferencesModel } from "../storage/preferencesModel";

const DEMO = makeOrganization("demo", "Quorvel · Demo", "USD");

/** Whose records the app works with. */
export class ConnectionModel {
  /** Fictional records stand in for the company's. */
  isDemo = false;

  constructor(private readonly preferences: PreferencesModel) {}

  get organization(): Organization | null {
    return this.isDemo ? DEMO : this.preferences.current.organization;
  }

  /** The currency of the catalog's prices, empty without an organization. */
  get currency(): string {
    return this.organization?.currencyCode ?? "";
  }

  get pricePrecision(): number {
    return this.organization?.pricePrecision ?? 2;
  }

  get canSearch(): boolean {
    return this.isDemo;
  }
}
