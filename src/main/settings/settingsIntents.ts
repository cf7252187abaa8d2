/*
 * Turns the messages of the Settings window into calls on the app's model and windows.
 * `AppWindows` builds both tables once, in its constructor, and their functions run later, when a
 * message arrives. Arguments are checked or converted on the way, and a choice that isn't in its
 * list is dropped without an error. Choices such as the shortcut or the stock basis go through
 * `preferences.change`.
 */
import type { AppModel } from "../../app/appModel";
import { APPEARANCE_MODES } from "../../core/appearance/appearanceSettings";
import type { IntentTable, RequestTable } from "../../core/bridge/intents";
import { StockBasis } from "../../core/catalog/inventoryItem";
import { MAKER } from "../../core/maker";
import { SHORTCUT_PRESETS } from "../../core/panel/openSearchKeys";
import { AUTOMATIC_TAX } from "../../core/quote/choices/defaultsView";
import { COMPANY_FIELDS, defaultCompany } from "../../core/quotePicture/picture";
import type { SettingsIntents, SettingsRequests } from "../../core/settings/settingsView";
import { isOneOf } from "../../core/values/equal";
import { appearanceSyncIntents } from "../appearance/syncIntents";
import { withText, withTexts } from "../bridge/arguments";
import type { AppWindows } from "../shell/appWindows";

const SETUP_NAMES = { json: "MCP settings", claudeCode: "Claude Code command", codex: "Codex settings" };
/**
 * Has to match the keys of `SETUP_NAMES`, because a kind that passes this list is looked up there
 * without a further check.
 */
const SETUPS = ["json", "claudeCode", "codex"] as const;

type Windows = Pick<AppWindows, "showSearch" | "openAppearance" | "openChatGPT" | "end">;

/** Handles requests of the Settings window that return a result. */
export function settingsRequests({ copy, options }: AppModel): RequestTable<SettingsRequests> {
  return {
    // An unknown kind gives `false` and copies nothing.
    copyAssistantSetup: kind => isOneOf(SETUPS, kind) && copy(options.quotingSetup[kind], SETUP_NAMES[kind]),
  };
}

/**
 * `AppWindows` passes itself while it is still being constructed, before its Help and Appearance
 * windows exist. So `windows` may only be used inside the handlers, not while the table is built.
 */
export function settingsIntents(app: AppModel, windows: Windows): IntentTable<SettingsIntents> {
  const { payments, themes, preferences, quote, options } = app;
  return {
    ...appearanceSyncIntents(app.appearanceSync),
    signInToPlandrel: () => payments.signIn(),
    cancelPlandrelSignIn: () => payments.cancelSignIn(),
    refreshPlandrelAccount: () => payments.refreshAccount(),
    // The disconnection is passed as a function, because `end` calls it only after the user has
    // agreed to lose unsaved work.
    disconnect: () => windows.end("sign-in", () => app.connection.disconnect()),
    syncCatalog: () => app.catalogSync.sync(),
    syncActiveMode: () => app.search.records.sync(),
    setIncludeComposite: isOn => app.catalogSync.setIncludeComposite(Boolean(isOn)),
    // Opens a single address, which must match exactly. Any other is ignored, so the page can't
    // make the app open arbitrary links.
    openURL: async address => {
      if (address === MAKER.service) await options.platform.openURL(address);
    },
    setDefaultTax: withText(id => quote.tax.setDefaultTax(id === AUTOMATIC_TAX ? null : id)),
    setDefaultLocation: withText(id => quote.tax.setDefaultLocation(id || null)),
    refreshQuoteChoices: () => quote.choices.sync(),
    setCompany: withTexts((field, text) => {
      // `field` becomes a property name below, so without this check the page could add any
      // property to the saved company.
      if (!isOneOf(COMPANY_FIELDS, field)) return;
      // Copies the current company first, because a change that held only the edited field would
      // lose the others.
      preferences.change(({ quoteCompany }) => ({ quoteCompany: { ...quoteCompany, [field]: text } }));
    }),
    restoreCompany: () => preferences.change({ quoteCompany: defaultCompany }),
    refreshPhotos: () => app.pictures.refresh(),
    removePhotos: () => app.pictures.removeAll(),
    useTheme: id => {
      // A theme can't be chosen while another is being drafted.
      if (typeof id === "string" && !themes.draft) themes.use(id);
    },
    setAppearance: appearance => {
      if (isOneOf(APPEARANCE_MODES, appearance)) preferences.change({ appearance });
    },
    openAppearance: () => windows.openAppearance(),
    openChatGPT: () => windows.openChatGPT(),
    setShortcut: shortcut => {
      if (isOneOf(SHORTCUT_PRESETS, shortcut)) preferences.change({ shortcut });
    },
    setLogin: enabled => app.login.setLogin(Boolean(enabled)),
    setBasis: basis => {
      if (isOneOf(StockBasis.allCases, basis)) preferences.change({ basis });
    },
    setAutomaticUpdates: isOn => app.updates.setAutomaticallyChecks(Boolean(isOn)),
    checkForUpdates: () => app.updates.checkForUpdates(),
    openSearch: () => windows.showSearch(),
    tryDemo: () => {
      // Switches the catalog before the panel is shown, as `useConnected` does in the other
      // direction.
      app.connection.useDemo();
      windows.showSearch();
    },
    useConnected: () => {
      app.connection.returnToConnectedCatalog();
      windows.showSearch();
    },
  };
}
