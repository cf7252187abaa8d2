import type { Choice } from "../../controls/choice";

/** The default tax that leaves it to the composer. The empty text is no tax. */
export const AUTOMATIC_TAX = "automatic";

/** The group "Quote defaults" of Settings. Each menu has a choice for its value. */
export interface QuoteDefaults {
  /** Those of the demo can't be changed. */
  readonly disabled: boolean;
  readonly taxID: string;
  readonly taxOptions: readonly Choice[];
  /** Empty leaves it to the composer. */
  readonly locationID: string;
  readonly locationOptions: readonly Choice[];
  /** What keeps quotes from having a default. */
  readonly warnings: readonly string[];
  readonly refreshDisabled: boolean;
  readonly syncing: boolean;
  readonly summary: string;
  /** Why the last sync failed. */
  readonly notice: string | null;
}

export interface QuoteDefaultsIntents {
  setDefaultTax(id: string): void;
  setDefaultLocation(id: string): void;
  refreshQuoteChoices(): void;
}
