import { OPEN_SEARCH_KEYS } from "../../core/panel/openSearchKeys";
import type { Banner, Footer, PanelState, Welcome } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { AppModel } from "../appModel";
import { BuildLabel } from "./buildLabel";

export function panelState(app: AppModel, version: string, revision: string | null): PanelState {
  const { mode, query, focusRequest } = app.search;
  return {
    window: "panel",
    buildLabel: BuildLabel.make(version, revision),
    organizationName: null,
    searchMode: mode,
    modes: SearchMode.allCases.map(id => ({
      id,
      title: SearchMode.title(id),
      shortcut: SearchMode.shortcut(id),
      symbol: SearchMode.symbol(id),
    })),
    query,
    placeholder: SearchMode.placeholder(mode),
    searchLabel: `Search ${SearchMode.title(mode).toLowerCase()}`,
    banners: banners(app),
    welcome: WELCOME,
    footer: footer(app),
    focusRequest,
  };
}

function banners({ shortcutError }: AppModel): Banner[] {
  return shortcutError ? [{ text: shortcutError, symbol: "keyboard" }] : [];
}

const WELCOME: Welcome = {
  title: "Your business. One shortcut away.",
  message: "Search items, customers, and sales documents\nwithout leaving what you’re doing.",
  keys: `${OPEN_SEARCH_KEYS} to open · Esc to close`,
};

function footer({ toast }: AppModel): Footer {
  return { toast: toast.text, hints: [], right: "Tessan · Zoho Inventory" };
}
