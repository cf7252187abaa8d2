import type { Choice } from "../../../core/controls/choice";
import { isActive } from "../../../core/quote/books/booksRecords";
import { AUTOMATIC_TAX, type QuoteDefaults } from "../../../core/quote/choices/defaultsView";
import {
  isDefaultLocationMissing,
  isDefaultTaxMissing,
  type QuoteChoices,
} from "../../../core/quote/choices/followingChoices";
import { Gone } from "../../../core/quote/choices/goneChoice";
import { preferredQuoteLocation, preferredQuoteTax } from "../../../core/quote/choices/quoteDefaults";
import { withRate } from "../../../core/quotePicture/quoteSheet";
import { joinPresent } from "../../../core/values/text";
import type { ConnectionModel } from "../../plandrel/connectionModel";
import { referenceSummary } from "../quoteState";
import type { BooksChoices } from "./booksChoices";

const NO_STATE_TAX = "MA sales tax could not be matched in Zoho. Choose a default tax rate above.";

export function quoteDefaults(choices: BooksChoices, { isDemo, canSearch }: ConnectionModel): QuoteDefaults {
  const { current } = choices;
  const taxID = current.defaultTaxID ?? AUTOMATIC_TAX;
  const locationID = current.defaultLocationID ?? "";
  const knowsTaxes = choices.lastSync !== null || current.taxes.length > 0;
  return {
    disabled: isDemo || !canSearch,
    taxID,
    taxOptions: including(taxID, taxOptions(current)),
    locationID,
    locationOptions: including(locationID, locationOptions(current)),
    warnings: [
      ...(knowsTaxes && taxID === AUTOMATIC_TAX && !preferredQuoteTax(current.taxes, null) ? [NO_STATE_TAX] : []),
      ...(isDefaultTaxMissing(current) ? [`${Gone.defaultTax}.`] : []),
      ...(isDefaultLocationMissing(current) ? [`${Gone.defaultLocation}.`] : []),
    ],
    refreshDisabled: !choices.canSync,
    syncing: choices.isSyncing,
    summary: isDemo ? "The demo is in use. Its defaults can't be changed." : referenceSummary(choices),
    notice: choices.notice,
  };
}

function taxOptions({ taxes }: QuoteChoices): readonly Choice[] {
  return [
    automatic(AUTOMATIC_TAX, preferredQuoteTax(taxes, null)),
    { value: "", title: "No tax" },
    ...taxes.filter(isActive).map(({ id, name, percentage }) => ({ value: id, title: withRate(name, percentage) })),
  ];
}

function locationOptions({ locations }: QuoteChoices): readonly Choice[] {
  return [
    automatic("", preferredQuoteLocation(locations, null)),
    ...locations.filter(isActive).map(({ id, name }) => ({ value: id, title: name })),
  ];
}

/** Menu entry for the automatic choice. Also names the tax or location that it chooses now: "Automatic · MA Sales Tax". */
function automatic(value: string, found: { readonly name: string } | null): Choice {
  return { value, title: joinPresent(["Automatic", found?.name ?? ""], " · ") };
}

/**
 * Adds an entry for a saved default that the lists from Books don't contain. Without it, the menu would show another
 * default as selected.
 */
function including(value: string, options: readonly Choice[]): readonly Choice[] {
  const isOffered = options.some(option => option.value === value);
  return isOffered ? options : [{ value, title: "Not in the synced choices" }, ...options];
}
