import { DocumentKind } from "../../core/documents/documentKind";
import { MAKER } from "../../core/maker";
import { openSearchKeys } from "../../core/panel/openSearchKeys";
import type { Banner, Footer, PanelState, Welcome } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import { ZohoService } from "../../core/zoho/plandrelZoho";
import type { AppModel } from "../appModel";
import { itemsPane } from "../catalog/itemsState";
import { customersPane } from "../customers/customersState";
import { documentsPane } from "../documents/documentsState";
import { paletteState } from "../palette/paletteState";
import { quotePane } from "../quote/quoteState";
import { tourState } from "../tour/tourState";
import { BuildLabel } from "./buildLabel";

export function panelState(app: AppModel, version: string, revision: string | null, isDark = false): PanelState {
  const { mode, records, filterCycles, focusRequest } = app.search;
  const { canSearch, organization } = app.connection;
  return {
    window: "panel",
    buildLabel: BuildLabel.make(version, revision),
    organizationName: organization?.name ?? null,
    panelPinned: app.pin.panelPinned,
    searchMode: mode,
    modes: SearchMode.allCases.map(id => ({
      id,
      title: SearchMode.title(id),
      shortTitle: SearchMode.shortTitle(id),
      shortcut: SearchMode.shortcut(id),
      symbol: SearchMode.symbol(id),
    })),
    query: records.query,
    selectedID: records.selectedID,
    placeholder: SearchMode.placeholder(mode),
    searchLabel: `Search ${SearchMode.title(mode).toLowerCase()}`,
    activeSyncing: records.isSyncing,
    banners: banners(app),
    filterCycle: filterCycles,
    items: canSearch && mode === "items" ? itemsPane(app) : null,
    customers: canSearch && mode === "customers" ? customersPane(app) : null,
    documents: canSearch && app.activeDocument ? documentsPane(app, app.activeDocument) : null,
    quote: app.quote.isPresented ? quotePane(app.quote) : null,
    welcome: canSearch ? null : welcome(app),
    footer: footer(app),
    tour: tourState(app),
    palette: paletteState(app, isDark),
    focusRequest,
  };
}

function banners({ connection, shortcutError, search }: AppModel): Banner[] {
  const { notice } = search.records;
  return [
    ...(connection.isDemo ? [DEMO] : []),
    ...(shortcutError ? [{ text: shortcutError, symbol: "keyboard" } as const] : []),
    ...(notice ? [{ text: notice, symbol: "exclamationmark.triangle" } as const] : []),
  ];
}

const DEMO: Banner = {
  text: "Demo · Fictional products, customers, and documents",
  symbol: "theatermasks",
  info: true,
};

const GREETING = {
  title: "Your business. One shortcut away.",
  message: "Search items, customers, and sales documents\nwithout leaving what you’re doing.",
};

const NO_ORGANIZATION = {
  title: "Connect your organization.",
  message: `Sign in to use organization ${MAKER.organizationID} automatically.\nYou can choose a different organization in Settings.`,
};

function welcome({ connection, preferences, search }: AppModel): Welcome {
  return {
    ...(connection.isConnected && search.mode === "quotes" ? NO_ORGANIZATION : GREETING),
    primary: connection.isConnected ? "Choose organization" : "Connect Zoho Inventory",
    keys: `${openSearchKeys(preferences.current.shortcut)} to open · Esc to close · Ctrl+H for help`,
  };
}

function footer(app: AppModel): Footer {
  const { search, toast } = app;
  const kind = SearchMode.documentKind(search.mode);
  return {
    toast: toast.text,
    toastFailed: toast.isFailure,
    hints: app.connection.canSearch ? hints(app) : [],
    right: search.records.isSyncing
      ? `Syncing ${SearchMode.title(search.mode).toLowerCase()}…`
      : `Tessan · ${ZohoService.title(kind ? DocumentKind.service(kind) : "inventory")}`,
  };
}

function hints({ connection, search }: AppModel): Footer["hints"] {
  return [
    { keys: "↑↓", label: "Select" },
    { keys: "←→", label: "Mode" },
    ...(search.mode === "items" ? [] : [{ keys: "Enter", label: "Copy details" }]),
    ...(connection.zoho ? [{ keys: "Ctrl+Enter", label: "Open in Zoho" }] : []),
  ];
}
