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

/** The groups of the Settings window. Sentences send people to them by these names: "Settings → Plandrel". */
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

/** All that the Settings window's page draws, in its groups. */
export interface SettingsState {
  readonly window: "settings";
  /** Why what is chosen here isn't there, or won't last. */
  readonly storageNotice: string | null;
  readonly signIn: SignInSettings;
  /** Null while the sign-in doesn't reach Zoho. */
  readonly sync: SyncSettings | null;
  /** Null while the sign-in doesn't reach Zoho. */
  readonly defaults: QuoteDefaults | null;
  /** How texts reach customers, or why none can be sent now. */
  readonly texting: string;
  /** As quote pictures print it. */
  readonly company: PictureCompany;
  readonly companyIsDefault: boolean;
  readonly photos: PhotoSettings;
  readonly appearance: AppearanceChoices;
  readonly ai: AISettings;
  /** What assistants on this computer are given, as text. */
  readonly assistants: { readonly json: string };
  readonly preferences: PreferenceSettings;
  readonly updates: UpdateSettings;
  /** The demo is on, and the company's records can be had. */
  readonly canLeaveDemo: boolean;
}

export interface AISettings {
  readonly name: string;
  readonly isAvailable: boolean;
  readonly status: string;
}

/** The group "Plandrel". */
export interface SignInSettings {
  /** A preview build has no sign-in. */
  readonly disabled: boolean;
  /** Who is signed in, null when nobody is. */
  readonly signedIn: string | null;
  readonly loadingAccount: boolean;
  readonly isSigningIn: boolean;
  readonly cancellable: boolean;
  /** How far the sign-in has come, for whoever doesn't see it. */
  readonly step: string;
  /** The one in Zoho Books that the account names. */
  readonly organization: string;
  readonly organizationNote: string | null;
  readonly zohoNote: string | null;
  /** What a new sign-in would be good for besides. Null while this one lacks nothing. */
  readonly lackingNote: string | null;
  /** What will go wrong later unless something is done. */
  readonly warning: string | null;
  /** Payment links that an earlier version made itself and left unfinished, a line each. */
  readonly leftovers: readonly string[];
  /** What went wrong last. */
  readonly message: string | null;
}

/** What this computer has of Zoho's records. */
export interface SyncSettings {
  readonly syncCatalogDisabled: boolean;
  readonly syncModeDisabled: boolean;
  readonly customerSummary: string;
  readonly customersSyncing: boolean;
  readonly customersNotice: string | null;
  /** That a sync has begun, or what it has brought, for whoever doesn't see it. */
  readonly customersNews: string;
  readonly catalogSummary: string;
  readonly catalogSyncing: boolean;
  readonly catalogNotice: string | null;
  readonly catalogNews: string;
}

export interface AppearanceChoices {
  /** The chosen one is the state's `themeID`. */
  readonly themes: readonly Choice[];
  readonly mode: AppearanceMode;
  readonly modes: readonly Choice<AppearanceMode>[];
  /** A theme is being customized, and every window shows that one. */
  readonly isCustomizing: boolean;
  readonly sync: AppearanceSyncSettings;
}

export interface LoginState {
  /** The app starts when the person signs in to Windows. */
  readonly enabled: boolean;
  /** Why the last change failed. */
  readonly message: string | null;
}

export interface PreferenceSettings {
  readonly shortcut: ShortcutPreset;
  readonly shortcutOptions: readonly Choice<ShortcutPreset>[];
  readonly shortcutError: string | null;
  readonly login: LoginState;
  /** The keys of all modes as one range. */
  readonly modeShortcutRange: string;
  readonly modes: readonly { readonly title: string; readonly shortcut: string }[];
  readonly basis: StockBasis;
  readonly bases: readonly Choice<StockBasis>[];
  readonly includeComposite: boolean;
  readonly includeCompositeDisabled: boolean;
}

export interface SettingsRequests {
  /** Gives whether it is on the clipboard. */
  copyAssistantSetup(kind: keyof QuotingConfiguration): boolean;
}

export interface SettingsIntents extends AppearanceSyncIntents, PhotoIntents, QuoteDefaultsIntents, UpdateIntents {
  signInToPlandrel(): void;
  cancelPlandrelSignIn(): void;
  refreshPlandrelAccount(): void;
  /** Signs out, and removes what was saved of Zoho. */
  disconnect(): void;
  syncCatalog(): void;
  syncActiveMode(): void;
  setIncludeComposite(isOn: boolean): void;
  /** Opens the service's own site, and nothing else. */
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
