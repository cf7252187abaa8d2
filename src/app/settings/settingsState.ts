import { APPEARANCE_MODES, type AppearanceMode, formatMinute } from "../../core/appearance/appearanceSettings";
import { PRESETS } from "../../core/appearance/presets";
import { StockBasis } from "../../core/catalog/models";
import { choices } from "../../core/controls/choice";
import { SearchMode } from "../../core/panel/searchMode";
import type {
  AppearanceChoices,
  PreferenceSettings,
  SettingsState,
  SignInSettings,
} from "../../core/settings/settingsView";
import type { AppModel } from "../appModel";
import { photoSettings } from "../catalog/photoSettings";
import type { AccountModel } from "../plandrel/accountModel";
import type { UnfinishedPaymentLink } from "../plandrel/legacyPaymentLinks";

export function settingsState(app: AppModel): SettingsState {
  return {
    window: "settings",
    signIn: signInSettings(app),
    photos: photoSettings(app.pictures),
    appearance: appearanceChoices(app),
    preferences: preferenceSettings(app),
  };
}

function signInSettings({ payments }: AppModel): SignInSettings {
  const { account } = payments;
  return {
    disabled: payments.isPreview,
    signedIn: payments.isConnected ? account.latest?.email || "Signed in" : null,
    loadingAccount: account.isLoading,
    isSigningIn: payments.isSigningIn,
    cancellable: payments.canCancelSignIn,
    ...organization(account),
    zohoNote: payments.needsZohoSignIn ? "Tessan can't reach Zoho with this sign-in. Sign in again to allow it." : null,
    warning: payments.warning,
    leftovers: payments.leftovers.map(leftover),
    message: payments.isPreview
      ? "PR preview uses demo data. Install the production app to connect to Zoho."
      : payments.settingsMessage,
  };
}

function organization({ latest, isLoading }: AccountModel): Pick<SignInSettings, "organization" | "organizationNote"> {
  if (!latest) return { organization: isLoading ? "Checking…" : "Unknown", organizationNote: null };
  const { booksOrganizationID: id, booksOrganizationName: name } = latest;
  if (id) return { organization: name || id, organizationNote: null };
  const organizationNote = "Connect Zoho Books in the Plandrel under Account, then choose Refresh.";
  return { organization: "None", organizationNote };
}

function leftover({ id, amount, waitingForPayment, ...numbers }: UnfinishedPaymentLink): string {
  const { quoteNumber, retainerNumber, invoiceNumber } = numbers;
  const records = [
    quoteNumber && `Quote ${quoteNumber}`,
    retainerNumber && `Retainer invoice ${retainerNumber}`,
    invoiceNumber && `Invoice ${invoiceNumber}`,
  ].filter(Boolean);
  // Without records the amount is what could not be read.
  if (records.length === 0) return amount || `Link ${id}`;
  return [...records, amount, waitingForPayment && "Waiting for payment"].filter(Boolean).join(" · ");
}

const MODE_TITLES: { readonly [Mode in AppearanceMode]: string } = {
  system: "System",
  light: "Light",
  dark: "Dark",
  scheduled: "On a schedule",
};

function appearanceChoices({ themes, preferences }: AppModel): AppearanceChoices {
  const { lightFrom, darkFrom, themes: own } = themes.settings;
  return {
    themes: [...PRESETS, ...own].map(({ id, name }) => ({ value: id, title: name })),
    mode: preferences.current.appearance,
    modes: choices(APPEARANCE_MODES, mode => MODE_TITLES[mode]),
    lightHours: `${formatMinute(lightFrom)} to ${formatMinute(darkFrom)}`,
  };
}

function preferenceSettings({ preferences }: AppModel): PreferenceSettings {
  const modes = SearchMode.allCases.map(mode => ({
    title: SearchMode.title(mode),
    shortcut: SearchMode.shortcut(mode),
  }));
  return {
    modeKeys: modes.length > 1 ? `${modes.at(0)?.shortcut}–${modes.at(-1)?.shortcut}` : null,
    modes,
    basis: preferences.current.basis,
    bases: choices(StockBasis.allCases, StockBasis.title),
  };
}
