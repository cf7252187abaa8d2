import type { Choice } from "../../controls/choice";

/** Menu value for an automatic choice of the default tax. An empty value means no tax. */
export const AUTOMATIC_TAX = "automatic";

/** Group "Quote defaults" in Settings. Each menu's options include its current value. */
export interface QuoteDefaults {
  /** True in the demo, whose defaults can't be changed. */
  readonly disabled: boolean;
  readonly taxID: string;
  readonly taxOptions: readonly Choice[];
  /** Empty if the location is chosen automatically. */
  readonly locationID: string;
  readonly locationOptions: readonly Choice[];
  /** Reasons why new quotes get no default tax or location. */
  readonly warnings: readonly string[];
  readonly refreshDisabled: boolean;
  readonly syncing: boolean;
  readonly summary: string;
  /** Error message of the last sync. Null if it succeeded. */
  readonly notice: string | null;
}

export interface QuoteDefaultsIntents {
  setDefaultTax(id: string): void;
  setDefaultLocation(id: string): void;
  refreshQuoteChoices(): void;
}
