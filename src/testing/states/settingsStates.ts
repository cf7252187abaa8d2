/*
 * Holds ready-made settings for tests of the page. `settingsShowing` reads real settings from a
 * test model and lays sign-in changes over them; most other states then spread `signedIn` or
 * `signedOut` and replace single sections. They are built once, while the module loads, and share
 * nested objects, so a test must not change one in place. Because they build on each other, their
 * order in the module matters.
 */
import { appearanceSyncSettings } from "../../app/appearance/syncSettings";
import { BOOKS_NOT_CONNECTED, ZOHO_SIGN_IN_AGAIN } from "../../app/plandrel/connectionModel";
import { lackingNote, settingsState, TEXTING } from "../../app/settings/settingsState";
import { UNTOUCHED } from "../../core/appearance/appearanceDocument";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { QuoteDefaults } from "../../core/quote/choices/defaultsView";
import type { SettingsState, SignInSettings, SyncSettings } from "../../core/settings/settingsView";
import { ZohoRequestsLimited } from "../../core/zoho/zohoLimits";
import { demoModel, testModel } from "../people/models";

/** Settings before the first sign-in, with the test's own changes. */
export function settingsShowing(signIn: Partial<SignInSettings> = {}): SettingsState & WornTheme {
  // A new model for each call, so states made here don't share an app.
  const app = testModel();
  const state = settingsState(app);
  // Only the fields given in `signIn` replace those of the model; the rest of that section stays.
  // The theme comes from the same model as the settings.
  return { ...state, signIn: { ...state.signIn, ...signIn }, themeID: app.themes.shownTheme.id };
}

const SIGNED_IN: Partial<SignInSettings> = {
  signedIn: "anna.keller@quorvel.example",
  step: "Signed in as anna.keller@quorvel.example",
  organization: "Quorvel Cabinets",
  warning: null,
};

/**
 * The summaries are fixed text, so their dates and counts don't move with the clock or the
 * records.
 */
const SYNCED: SyncSettings = {
  syncCatalogDisabled: false,
  syncModeDisabled: false,
  customerSummary: "1,482 customers · synced Jan 5, 2026, 2:58 PM",
  customersSyncing: false,
  customersNotice: null,
  customersNews: "",
  catalogSummary: "12,480 items · synced Jan 5, 2026, 3:04 PM",
  catalogSyncing: false,
  catalogNotice: null,
  catalogNews: "",
};

/**
 * Laid over either a signed-out or a signed-in state, so it holds just the fields that both have
 * in common while the browser step is open.
 */
const SIGNING_IN: Partial<SignInSettings> = {
  ...{ isSigningIn: true, cancellable: true },
  step: "Finish signing in in your browser.",
};

export const signedOut = settingsShowing({ warning: null });
/**
 * `SIGNING_IN` comes last so that its step replaces the one from the model.
 */
export const signingIn = settingsShowing({ warning: null, ...SIGNING_IN });
export const signedIn = { ...settingsShowing(SIGNED_IN), sync: SYNCED, texting: TEXTING };
/**
 * The account and organization of `signedIn` stay visible, while the step changes from "Signed in
 * as" to the browser message.
 */
export const signingInAgain = { ...signedIn, signIn: { ...signedIn.signIn, ...SIGNING_IN } };

/**
 * The second location has a very long title on purpose, to try the width of the list.
 */
const DEFAULTS: QuoteDefaults = {
  disabled: false,
  taxID: "automatic",
  taxOptions: [
    { value: "automatic", title: "Automatic · MA Sales Tax" },
    { value: "", title: "No tax" },
  ],
  locationID: "",
  locationOptions: [
    { value: "", title: "Automatic · Columbus Office" },
    { value: "2301", title: "Foundry Road warehouse and showroom, north entrance, loading docks 3 to 5" },
  ],
  warnings: [],
  refreshDisabled: false,
  syncing: false,
  summary: "Zoho Books quote choices synced Jan 5, 2026, 3:05 PM",
  notice: null,
};

export const withDefaults = { ...signedIn, defaults: DEFAULTS };
/**
 * Only the quote defaults come from the demo model; the other sections are those of `signedOut`.
 */
export const demoDefaults = { ...signedOut, defaults: settingsState(demoModel()).defaults };
/**
 * The tax options are replaced as a whole, which leaves "Automatic" as the single choice. The
 * locations stay as in `DEFAULTS`, so the chosen "2301" is still among them.
 */
export const troubledDefaults = {
  ...signedIn,
  defaults: {
    ...DEFAULTS,
    taxOptions: [{ value: "automatic", title: "Automatic" }],
    locationID: "2301",
    warnings: ["MA sales tax could not be matched in Zoho. Choose a default tax rate above."],
    notice: new ZohoRequestsLimited("inventory", 0).ofRefresh,
  },
};

/**
 * Both controls are disabled together with the running catalog sync, since these flags are plain
 * data here and don't follow from one another. The customers' sync is not running.
 */
export const syncing = {
  ...signedIn,
  sync: { ...SYNCED, syncCatalogDisabled: true, syncModeDisabled: true, catalogSyncing: true },
};
/**
 * The notice is taken from the app's own error, so a change of its wording reaches this state. The
 * summary of the last good sync remains beside it.
 */
export const syncFailed = {
  ...signedIn,
  sync: { ...SYNCED, catalogNotice: new ZohoRequestsLimited("inventory", 0).ofRefresh },
};
/**
 * The message is added to a working sign-in, so the account stays on show.
 */
export const refused = { ...signedIn, signIn: { ...signedIn.signIn, message: "The Plandrel is busy." } };

/** After a sign-in, the appearance settings differ between the device and the account. */
export const differingLooks: SettingsState & WornTheme = {
  ...signedIn,
  appearance: {
    ...signedIn.appearance,
    sync: appearanceSyncSettings({
      ...{ isOn: true, isOnForSomeoneElse: false, isWorking: false, canRemove: true, hasSignInNotice: true },
      blocker: null,
      question: {
        reason: "conflict",
        copy: { document: UNTOUCHED, revision: 7, updatedAt: null, updatedBy: "the Plandrel" },
      },
      status: "The Plandrel could not be reached. Check your connection and try again.",
    }),
  },
};

/** Another program uses the keyboard shortcut, and Windows refused to start the app at sign-in. */
export const refusedByWindows = {
  ...signedOut,
  preferences: {
    ...signedOut.preferences,
    shortcut: "commandShiftSpace",
    shortcutError:
      "That keyboard shortcut could not be registered because another app is using it. Choose another in Settings. The tray icon still opens search.",
    login: {
      enabled: false,
      message: "Windows did not allow Quorvel Tessan to start at sign-in. Check Settings → Apps → Startup.",
    },
  },
} satisfies SettingsState;

/** Settings with every possible problem, and the longest names. */
export const troubled = settingsShowing({
  ...SIGNED_IN,
  signedIn: "maximiliana.featherstonehaugh-wolfeschlegelsteinhausen@northern-new-england.quorvel.example",
  organization: "Quorvel Cabinets of Northern New England and the Maritime Provinces, Incorporated, Wholesale Division",
  organizationNote: BOOKS_NOT_CONNECTED,
  zohoNote: ZOHO_SIGN_IN_AGAIN,
  lackingNote: lackingNote({ assistant: false, designs: false, salesOrders: false }),
  warning: "This computer can't protect a saved sign-in, so you will sign in again after Tessan quits.",
  leftovers: [
    "Quote EST-000123 · Retainer invoice RET-00045 · Invoice 000678 · $12,345.00 · Waiting for payment",
    "link-5c1f0a9e2b7d4c3f8a6e5d4c3b2a1f0e.json",
  ],
  message:
    "The Plandrel could not be reached. Check your internet connection, then choose Refresh in Settings → Plandrel.",
});
