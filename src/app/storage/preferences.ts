import { type AppearanceMode, appearanceMode } from "../../core/appearance/appearanceSettings";
import { CatalogAssemblyFilter } from "../../core/catalog/catalogAssembly";
import { CatalogCategoryFilter } from "../../core/catalog/catalogCategory";
import { StockBasis } from "../../core/catalog/inventoryItem";
import { SHORTCUT_PRESETS, type ShortcutPreset } from "../../core/panel/openSearchKeys";
import {
  DEFAULT_PICTURE_PAPER,
  decodeCompany,
  PICTURE_PAPERS,
  type PictureCompany,
  type PicturePaper,
} from "../../core/quotePicture/picture";
import { isOneOf } from "../../core/values/equal";
import { type JSONObject, objectValue } from "../../core/values/json";
import { makeOrganization, type Organization } from "../../core/zoho/organization";
import { ZohoRegion } from "../../core/zoho/region";

export const PREFERENCES_FILE = "preferences-v1.json";
const FLAGS = [true, false] as const;

export interface Preferences {
  /**
   * Zoho organization whose records the app uses. Null if the user is signed out, or if the account's organization
   * isn't known.
   */
  readonly organization: Organization | null;
  /** Organization of the previous sign-in. Null once the organization of the new sign-in is known. */
  readonly replacedOrganization: Organization | null;
  /** Email address of the signed-in user. Null until the account has been read. */
  readonly person: string | null;
  readonly region: ZohoRegion;
  readonly basis: StockBasis;
  /** True if the catalog includes composite items and kits. */
  readonly includeComposite: boolean;
  readonly catalogAssembly: CatalogAssemblyFilter;
  readonly catalogCategory: CatalogCategoryFilter;
  readonly appearance: AppearanceMode;
  /** The keys that open the panel: Alt+Space, Ctrl+Alt+Space or Ctrl+Shift+Space. */
  readonly shortcut: ShortcutPreset;
  /** True if the introduction no longer opens by itself. */
  readonly tourCompleted: boolean;
  readonly quotePicturePaper: PicturePaper;
  readonly quoteCompany: PictureCompany;
  readonly defaultBooksTaxIDs: OrganizationChoices;
  readonly defaultBooksLocationIDs: OrganizationChoices;
}

/**
 * IDs of the taxes or locations that the user chose for new quotes, by organization ID. If an ID is missing or null,
 * the app chooses.
 */
type OrganizationChoices = { readonly [organizationID: string]: string | null };

export const Preferences = {
  /** Uses the default for each missing or damaged setting. */
  decode(saved: JSONObject): Preferences {
    return {
      organization: organization(saved.organization),
      replacedOrganization: organization(saved.replacedOrganization),
      person: typeof saved.person === "string" && saved.person.includes("@") ? saved.person : null,
      region: oneOf(ZohoRegion.allCases, saved.region, "com"),
      basis: oneOf(StockBasis.allCases, saved.basis, "physical"),
      includeComposite: oneOf(FLAGS, saved.includeComposite, true),
      catalogAssembly: oneOf(CatalogAssemblyFilter.all, saved.catalogAssembly, "unassembled"),
      catalogCategory: oneOf(CatalogCategoryFilter.all, saved.catalogCategory, "all"),
      appearance: appearanceMode(saved.appearance),
      shortcut: oneOf(SHORTCUT_PRESETS, saved.shortcut, "optionSpace"),
      tourCompleted: oneOf(FLAGS, saved.tourCompleted, false),
      quotePicturePaper: oneOf(PICTURE_PAPERS, saved.quotePicturePaper, DEFAULT_PICTURE_PAPER),
      quoteCompany: decodeCompany(saved.quoteCompany),
      defaultBooksTaxIDs: choices(saved.defaultBooksTaxIDs),
      defaultBooksLocationIDs: choices(saved.defaultBooksLocationIDs),
    };
  },

  /** ID of the tax for new quotes. An empty text means no tax. Null lets the app choose. */
  defaultBooksTaxID: ({ defaultBooksTaxIDs }: Preferences, organizationID: string): string | null =>
    choice(defaultBooksTaxIDs, organizationID),

  defaultBooksLocationID: ({ defaultBooksLocationIDs }: Preferences, organizationID: string): string | null =>
    choice(defaultBooksLocationIDs, organizationID),
};

function oneOf<Value>(values: readonly Value[], value: unknown, fallback: Value): Value {
  return isOneOf(values, value) ? value : fallback;
}

function organization(value: unknown): Organization | null {
  const { id, name, currencyCode, pricePrecision } = objectValue(value) ?? {};
  if (typeof id !== "string" || typeof name !== "string" || typeof currencyCode !== "string") return null;
  return makeOrganization(id, name, currencyCode, typeof pricePrecision === "number" ? pricePrecision : undefined);
}

/**
 * Drops values that aren't texts. Uses `Object.fromEntries`, because a saved "__proto__" could otherwise change the
 * object's prototype.
 */
function choices(value: unknown): OrganizationChoices {
  const saved = Object.entries(objectValue(value) ?? {});
  return Object.fromEntries(saved.filter((entry): entry is [string, string] => typeof entry[1] === "string"));
}

function choice(chosen: OrganizationChoices, organizationID: string): string | null {
  return Object.hasOwn(chosen, organizationID) ? (chosen[organizationID] ?? null) : null;
}
