import { openSearchKeys } from "../../core/panel/openSearchKeys";
import type { Banner, Footer, PanelState, Welcome } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { AppModel } from "../appModel";
import { itemsPane } from "../catalog/itemsState";
import { paletteState } from "../palette/paletteState";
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

function welcome({ connection, preferences }: AppModel): Welcome {
  return {
    title: "Your business. One shortcut away.",
    message: "Search items, customers, and sales documents\nwithout leaving what you’re doing.",
    primary: connection.isConnected ? "Choose organization" : "Connect Zoho Inventory",
    keys: `${openSearchKeys(preferences.current.shortcut)} to open · Esc to close · Ctrl+H for help`,
  };
}

function footer({ connection, search, toast }: AppModel): Footer {
  return {
    toast: toast.text,
    toastFailed: toast.isFailure,
    hints: [
      ...(connection.canSearch ? [{ keys: "↑↓", label: "Select" }] : []),
      ...(connection.zoho ? [{ keys: "Ctrl+Enter", label: "Open in Zoho" }] : []),
    ],
    right: search.records.isSyncing
      ? `Syncing ${SearchMode.title(search.mode).toLowerCase()}…`
      : "Tessan · Zoho Inventory",
  };
}
