/*
 * Turns the app model into the plain data that the Settings window shows. `settingsState` hands
 * the model, or a part of it, to helpers for the sections, and each helper settles which of
 * several texts applies. They test their cases in order, so an earlier case such as the demo or a
 * running request hides the later ones. Null stands for a section or a note that doesn't apply.
 * The result is a snapshot and has to be built again after the model changes.
 */
import { PRESETS } from "../../core/appearance/presets";
import { MODE_CHOICES } from "../../core/appearance/themeTexts";
import { StockBasis } from "../../core/catalog/inventoryItem";
import { choices } from "../../core/controls/choice";
import { openSearchKeys, SHORTCUT_PRESETS } from "../../core/panel/openSearchKeys";
import { SearchMode } from "../../core/panel/searchMode";
import { AI_NAME } from "../../core/plandrel/assistant";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { NO_ASSISTANT } from "../../core/plandrel/sentences";
import { defaultCompany } from "../../core/quotePicture/picture";
import type {
  AISettings,
  AppearanceChoices,
  PreferenceSettings,
  SettingsState,
  SignInSettings,
  SyncSettings,
} from "../../core/settings/settingsView";
import { deepEqual } from "../../core/values/equal";
import { Format } from "../../core/values/format";
import { appearanceSyncSettings } from "../appearance/syncSettings";
import type { AppModel } from "../appModel";
import { photoSettings } from "../catalog/photoSettings";
import type { AccountModel } from "../plandrel/accountModel";
import { BOOKS_NOT_CONNECTED, CHECKING, ZOHO_SIGN_IN_AGAIN } from "../plandrel/connectionModel";
import type { UnfinishedPaymentLink } from "../plandrel/legacyPaymentLinks";
import { quoteDefaults } from "../quote/books/defaultsState";
import { storageNotice } from "../storage/storageNotice";
import { updateSettings } from "../updates/updatesState";

/**
 * Joins two entries with "and", and three or more with commas and a final ", and". Built once,
 * since creating an `Intl` formatter costs far more than using it.
 */
const LIST = new Intl.ListFormat("en-US");

export const TEXTING = "Texts go out from the company's Zoho Voice number. Customers' replies arrive in Zoho Voice.";

/**
 * `sync` needs a real connection, while `defaults` is also given in the demo. `companyIsDefault`
 * compares by content, so a saved company with the same values as the default still counts as the
 * default.
 */
export function settingsState(app: AppModel): SettingsState {
  const company = app.preferences.current.quoteCompany;
  const { isConnected, isDemo, canLeaveDemo } = app.connection;
  return {
    window: "settings",
    storageNotice: storageNotice(app.options.storage),
    signIn: signInSettings(app),
    sync: isConnected ? syncSettings(app) : null,
    defaults: isConnected || isDemo ? quoteDefaults(app.quote.choices, app.connection) : null,
    texting: texting(app),
    company,
    companyIsDefault: deepEqual(company, defaultCompany),
    photos: photoSettings(app.pictures),
    appearance: appearanceChoices(app),
    ai: aiSettings(app),
    assistants: { json: app.options.quotingSetup.json },
    preferences: preferenceSettings(app),
    updates: updateSettings(app.updates, app.options.isPreview),
    canLeaveDemo,
  };
}

/**
 * Explains how text messages are sent, or why none can be sent. While the account is loading, assumes that they can be
 * sent.
 */
function texting({ messages: { unavailableReason } }: AppModel): string {
  // Loading is recognized by its text. A model that reported it in other words than `CHECKING`
  // would have those words shown here as the reason why nothing can be sent.
  return unavailableReason === null || unavailableReason === CHECKING ? TEXTING : unavailableReason;
}

/**
 * The demo is tested first, because it counts as available whatever `serviceAccess` holds. Without
 * an assistant, the status tells a user who is signed in but has none from one who still has to
 * sign in.
 */
function aiSettings({ serviceAccess: { assistant }, connection, payments }: AppModel): AISettings {
  if (connection.isDemo)
    return { name: AI_NAME, isAvailable: true, status: "The demo answers itself. It sends nothing." };
  if (assistant) return { name: assistant.name, isAvailable: true, status: `${assistant.name} is ready.` };
  const status = payments.isConnected ? NO_ASSISTANT : `Sign in to Quorvel in Settings → Plandrel to use ${AI_NAME}.`;
  return { name: AI_NAME, isAvailable: false, status };
}

/**
 * `signedIn` is null only when signed out: a missing or empty email becomes "Signed in". `message`
 * has room for one text, so the preview's sentence comes before the payments' message, and that
 * before the connection's problem.
 */
function signInSettings({ payments, connection, preferences }: AppModel): SignInSettings {
  const { account } = payments;
  // Undefined without a client. There are no grants to judge then, so `lackingNote` stays null
  // instead of listing every permission as missing.
  const grants = payments.client?.session.current;
  return {
    disabled: payments.isPreview,
    signedIn: payments.isConnected ? account.latest?.email || "Signed in" : null,
    loadingAccount: account.isLoading,
    isSigningIn: payments.isSigningIn,
    cancellable: payments.canCancelSignIn,
    step: signInStep(payments),
    ...organization(account, preferences.current.organization?.name),
    zohoNote: payments.needsZohoSignIn ? ZOHO_SIGN_IN_AGAIN : null,
    lackingNote: grants ? lackingNote(grants) : null,
    warning: payments.warning,
    leftovers: payments.leftovers.map(leftover),
    message: payments.isPreview
      ? "PR preview uses demo data. Install the production app to connect to Zoho."
      : (payments.settingsMessage ?? connection.problem),
  };
}

/**
 * The order decides. A sign-in in progress comes first, or a user who isn't connected yet would
 * read "Signed out" during it. Loading comes before `latest`, so an account that is read again
 * shows the loading text even if its email is known.
 */
function signInStep({ isConnected, isSigningIn, account: { latest, isLoading } }: AppModel["payments"]): string {
  if (isSigningIn) return "Finish signing in in your browser.";
  if (!isConnected) return "Signed out";
  if (isLoading) return "Reading your account…";
  return latest?.email ? `Signed in as ${latest.email}` : "Signed in";
}

/**
 * Name of the user's organization in Zoho Books, and a note if none is connected. `known`: saved name, shown while the
 * account loads.
 */
function organization(
  { latest, isLoading }: AccountModel,
  known: string | undefined,
): Pick<SignInSettings, "organization" | "organizationNote"> {
  // The saved name wins over both fallbacks, also after a failed read. The note stays null,
  // because without an account nobody can tell whether an organization is connected.
  if (!latest) return { organization: known ?? (isLoading ? "Checking…" : "Unknown"), organizationNote: null };
  const { booksOrganizationID: id, booksOrganizationName: name } = latest;
  // An organization whose name is missing or empty is shown by its id.
  if (id) return { organization: name || id, organizationNote: null };
  return { organization: "None", organizationNote: BOOKS_NOT_CONNECTED };
}

/** Asks the user to sign in again if their sign-in is so old that it lacks permissions. Null if none is missing. */
export function lackingNote(grants: Pick<PlandrelConnection, "assistant" | "designs" | "salesOrders">): string | null {
  // Each entry completes "Sign in again to …", so it has to begin with a plain verb and carry no
  // full stop. If `assistant` and `salesOrders` are missing, the note is "Sign in again to use
  // Quorvel's AI and submit sales orders of paid quotes."
  const lacking = [
    ...(grants.assistant ? [] : ["use Quorvel's AI"]),
    ...(grants.designs ? [] : ["see the designs behind a quote"]),
    ...(grants.salesOrders ? [] : ["submit sales orders of paid quotes"]),
  ];
  return lacking.length > 0 ? `Sign in again to ${LIST.format(lacking)}.` : null;
}

/**
 * A summary always has a text, whereas the news is empty until there is a sync to tell of. Both
 * come from the same summary function, so they can't contradict each other after a sync.
 */
function syncSettings(app: AppModel): SyncSettings {
  const { catalogSync, customers, search } = app;
  return {
    syncCatalogDisabled: !catalogSync.canSync,
    syncModeDisabled: !search.records.canSync,
    customerSummary: customerSummary(app),
    customersSyncing: customers.isSyncing,
    customersNotice: customers.notice,
    customersNews: syncNews(customers, "customers", customerSummary(app)),
    catalogSummary: catalogSummary(app),
    catalogSyncing: catalogSync.isSyncing,
    catalogNotice: catalogSync.notice,
    catalogNews: syncNews(catalogSync, "catalog", catalogSummary(app)),
  };
}

/**
 * A running sync hides the result of the one before. `lastSync` is null before the first sync, and
 * then this is empty where the catalog's summary would say "Not synced yet".
 */
function syncNews(
  { isSyncing, lastSync }: { readonly isSyncing: boolean; readonly lastSync: number | null },
  list: string,
  summary: string,
): string {
  if (isSyncing) return `Syncing ${list}…`;
  return lastSync === null ? "" : summary;
}

/**
 * A null `lastSync` alone doesn't prove that the catalog was never synced: while `isLoading` is
 * true, that isn't known yet.
 */
function catalogSummary({ catalog, catalogSync: { lastSync, isLoading }, connection }: AppModel): string {
  if (connection.isDemo) return "The demo is in use";
  if (lastSync === null) return isLoading ? "Loading…" : "Not synced yet";
  return synced(catalog.current.items.length, "item", lastSync);
}

function customerSummary({ customers: { lastSync, count }, connection }: AppModel): string {
  if (connection.isDemo) return "The demo is in use";
  // No sync is no lack here, since customers are loaded when somebody searches them.
  return lastSync === null ? "Loaded when you search them" : synced(count, "customer", lastSync);
}

/**
 * Both callers rule out a null `lastSync` first, so `time` is a real time.
 */
function synced(count: number, noun: string, time: number): string {
  return `${Format.counted(count, noun)} · synced ${Format.dateTimeShort(time)}`;
}

/**
 * Makes one line from whatever the link still has, for example "Quote QT-7 · Invoice INV-1 ·
 * $1,600.00 · Waiting for payment". `amount` arrives as finished text and isn't formatted here.
 */
function leftover({ id, amount, waitingForPayment, ...numbers }: UnfinishedPaymentLink): string {
  const { quoteNumber, retainerNumber, invoiceNumber } = numbers;
  // A missing number leaves an empty value in the list. It has to be filtered out here, because
  // the length decides below whether the link has any record to be named by.
  const records = [
    quoteNumber && `Quote ${quoteNumber}`,
    retainerNumber && `Retainer invoice ${retainerNumber}`,
    invoiceNumber && `Invoice ${invoiceNumber}`,
  ].filter(Boolean);
  // If a payment link can't be read, `amount` names its file.
  if (records.length === 0) return amount || `Link ${id}`;
  // Filtered again, since `amount` may be empty and `waitingForPayment` false. A link with nothing
  // but retainer RET-2 gives "Retainer invoice RET-2" without a trailing separator.
  return [...records, amount, waitingForPayment && "Waiting for payment"].filter(Boolean).join(" · ");
}

/**
 * Presets and own themes form one list, and `value` is the id alone, so an id has to be unique
 * across both. Customizing lasts as long as there is a draft.
 */
function appearanceChoices({ themes, preferences, appearanceSync }: AppModel): AppearanceChoices {
  return {
    themes: [...PRESETS, ...themes.settings.themes].map(({ id, name }) => ({ value: id, title: name })),
    mode: preferences.current.appearance,
    modes: MODE_CHOICES,
    isCustomizing: themes.draft !== null,
    sync: appearanceSyncSettings(appearanceSync),
  };
}

/**
 * `login.state` is passed on as it was last set; Windows isn't asked again here.
 * `includeComposite` is locked while the catalog syncs.
 */
function preferenceSettings({ preferences, catalogSync, shortcutError, login }: AppModel): PreferenceSettings {
  const modes = SearchMode.allCases.map(mode => ({
    title: SearchMode.title(mode),
    shortcut: SearchMode.shortcut(mode),
  }));
  return {
    shortcut: preferences.current.shortcut,
    shortcutOptions: choices(SHORTCUT_PRESETS, openSearchKeys),
    shortcutError,
    login: login.state,
    modeShortcutRange: SearchMode.shortcutRange(),
    modes,
    basis: preferences.current.basis,
    bases: choices(StockBasis.allCases, StockBasis.title),
    includeComposite: preferences.current.includeComposite,
    includeCompositeDisabled: catalogSync.isSyncing,
  };
}
