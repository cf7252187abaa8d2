import type { AppearanceMode } from "../appearance/appearanceSettings";
import type { AppearanceSyncIntents, AppearanceSyncSettings } from "../appearance/syncView";
import type { QuotingConfiguration } from "../assistants/quotingSetup";
import type { StockBasis } from "../catalog/inventoryItem";
import type { PhotoIntents, PhotoSettings } from "../catalog/photosView";
import type { Choice } from "../controls/choice";
import type { ShortcutPreset } from "../panel/openSearchKeys";
import type { QuoteDefaults, QuoteDefaultsIntents } from "../quote/choices/defaultsView";
import type { PictureCompany } from "../quotePicture/picture";
import type { UpdateIntents, UpdateSettings } from "../updates/updatesView";

/** Names of the groups in the Settings window. Other texts refer to them, as in "Settings → Plandrel". */
export const SETTINGS_GROUPS = [
  "Plandrel",
  "Quote defaults",
  "Texting",
  "Quote pictures",
  "Appearance",
  "AI",
  "AI assistants",
  "Preferences",
  "Updates",
] as const;

export interface SettingsState {
  readonly window: "settings";
  /** Explains why settings couldn't be read or saved. Null if there is no problem. */
  readonly storageNotice: string | null;
  readonly signIn: SignInSettings;
  /** Null if the sign-in gives no access to Zoho. */
  readonly sync: SyncSettings | null;
  /** Null if neither Zoho nor the demo is available. */
  readonly defaults: QuoteDefaults | null;
  /** Explains how text messages are sent, or why none can be sent now. */
  readonly texting: string;
  /** Company details that are printed on quote pictures. */
  readonly company: PictureCompany;
  readonly companyIsDefault: boolean;
  readonly photos: PhotoSettings;
  readonly appearance: AppearanceChoices;
  readonly ai: AISettings;
  /** Settings that connect AI assistants on this computer to the app, as JSON text. */
  readonly assistants: { readonly json: string };
  readonly preferences: PreferenceSettings;
  readonly updates: UpdateSettings;
  /** True if the demo is on and the user can switch back to the company's records. */
  readonly canLeaveDemo: boolean;
}

export interface AISettings {
  readonly name: string;
  readonly isAvailable: boolean;
  readonly status: string;
}

/** Sign-in and account, shown in the group "Plandrel". */
export interface SignInSettings {
  /** True in preview builds, which have no sign-in. */
  readonly disabled: boolean;
  /** E-mail address of the user, or "Signed in" while it is unknown. Null if signed out. */
  readonly signedIn: string | null;
  readonly loadingAccount: boolean;
  readonly isSigningIn: boolean;
  readonly cancellable: boolean;
  /** Progress of the sign-in, for screen readers. */
  readonly step: string;
  /** Zoho Books organization of the account. */
  readonly organization: string;
  readonly organizationNote: string | null;
  readonly zohoNote: string | null;
  /** Lists features that a new sign-in would enable. Null if none is missing. */
  readonly lackingNote: string | null;
  /** Why the user may have to sign in again after a restart. */
  readonly warning: string | null;
  /** Unfinished payment links that an earlier version of the app created, one line each. */
  readonly leftovers: readonly string[];
  /** Latest problem with the sign-in or the account. */
  readonly message: string | null;
}

/** State of the Zoho records that are stored on this computer. */
export interface SyncSettings {
  readonly syncCatalogDisabled: boolean;
  readonly syncModeDisabled: boolean;
  readonly customerSummary: string;
  readonly customersSyncing: boolean;
  readonly customersNotice: string | null;
  /** Announces the start and the result of a sync to screen readers. */
  readonly customersNews: string;
  readonly catalogSummary: string;
  readonly catalogSyncing: boolean;
  readonly catalogNotice: string | null;
  readonly catalogNews: string;
}

export interface AppearanceChoices {
  /** Themes to choose from. `themeID` in the window's state is the selected one. */
  readonly themes: readonly Choice[];
  readonly mode: AppearanceMode;
  readonly modes: readonly Choice<AppearanceMode>[];
  /** True while a theme is being customized. All windows show that theme, whatever is selected here. */
  readonly isCustomizing: boolean;
  readonly sync: AppearanceSyncSettings;
}

export interface LoginState {
  /** True if the app starts when the user signs in to Windows. */
  readonly enabled: boolean;
  /** Why the setting couldn't be changed. Null if there was no problem. */
  readonly message: string | null;
}

export interface PreferenceSettings {
  readonly shortcut: ShortcutPreset;
  readonly shortcutOptions: readonly Choice<ShortcutPreset>[];
  readonly shortcutError: string | null;
  readonly login: LoginState;
  /** Keys for choosing a search mode, as one text: "Ctrl+1–9 or Ctrl+Alt+0". */
  readonly modeShortcutRange: string;
  readonly modes: readonly { readonly title: string; readonly shortcut: string }[];
  readonly basis: StockBasis;
  readonly bases: readonly Choice<StockBasis>[];
  readonly includeComposite: boolean;
  readonly includeCompositeDisabled: boolean;
}

export interface SettingsRequests {
  /** Returns true if the text was copied to the clipboard. */
  copyAssistantSetup(kind: keyof QuotingConfiguration): boolean;
}

export interface SettingsIntents extends AppearanceSyncIntents, PhotoIntents, QuoteDefaultsIntents, UpdateIntents {
  signInToPlandrel(): void;
  cancelPlandrelSignIn(): void;
  refreshPlandrelAccount(): void;
  /** Signs out, and deletes the Zoho records stored on this computer. */
  disconnect(): void;
  syncCatalog(): void;
  syncActiveMode(): void;
  setIncludeComposite(isOn: boolean): void;
  /** Opens the website of the company's service. Other addresses are ignored. */
  openURL(address: string): void;
  setCompany(field: keyof PictureCompany, text: string): void;
  restoreCompany(): void;
  useTheme(id: string): void;
  setAppearance(mode: AppearanceMode): void;
  openAppearance(): void;
  openChatGPT(): void;
  setShortcut(preset: ShortcutPreset): void;
  setLogin(enabled: boolean): void;
  setBasis(basis: StockBasis): void;
  openSearch(): void;
  tryDemo(): void;
  useConnected(): void;
}
