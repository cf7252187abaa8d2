import type { SymbolName } from "../bridge/symbols";

const MODES = {
  items: {
    title: "Items",
    shortcut: "Ctrl+1",
    symbol: "shippingbox",
    placeholder: "Search by SKU, name or description",
  },
} as const;

/** What the panel can search, one at a time. A mode is here once its records can be searched. */
export type SearchMode = keyof typeof MODES;

export const SearchMode = {
  /** In the order of the panel's tabs. */
  allCases: Object.keys(MODES) as readonly SearchMode[],
  isMode: (value: unknown): value is SearchMode => typeof value === "string" && Object.hasOwn(MODES, value),
  title: (mode: SearchMode): string => MODES[mode].title,
  shortcut: (mode: SearchMode): string => MODES[mode].shortcut,
  symbol: (mode: SearchMode): SymbolName => MODES[mode].symbol,
  /** The neighbour in the row of tabs, round its end. */
  offset(mode: SearchMode, places: -1 | 1): SearchMode {
    const { allCases } = SearchMode;
    return allCases.at((allCases.indexOf(mode) + places) % allCases.length) ?? mode;
  },
  placeholder: (mode: SearchMode): string => MODES[mode].placeholder,
};
