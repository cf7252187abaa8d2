import type { Choice } from "../../controls/choice";

/** Menu value for an automatic choice of the default tax. An empty value means no tax. */
export const AUTOMATIC_TAX = "automatic";

/** Group "Quote defaults" in Settings. Each menu's options include its current value. */
export interface QuoteDefaults {
  /** True while the defaults can't be changed, such as in the demo. */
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
  /** Error of the last sync, or of saving its lists on this computer. Null if there is none to show. */
  readonly notice: string | null;
}

export interface QuoteDefaultsIntents {
  setDefaultTax(id: string): void;
  setDefaultLocation(id: string): void;
  refreshQuoteChoices(): void;
}
