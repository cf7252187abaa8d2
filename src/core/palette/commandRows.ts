import { SearchMode } from "../panel/searchMode";
import type { PaletteContext } from "./paletteContext";
import type { PaletteCommand } from "./paletteView";
import { QUOTE_COMMAND_ROWS } from "./quoteCommandRows";
import { SHOP_COMMAND_ROWS } from "./shopCommandRows";

/** Order of the commands in the palette. Also decides which of two equally good matches comes first. */
export const PALETTE_COMMAND_IDS = [
  ...SearchMode.allCases.map(modeCommandID),
  "salesOrders.all",
  "pickups.all",
  "shopify.orders",
  "sales.history",
  "square.sales",
  "checkouts.all",
  "quote.toggle",
  "quote.newCustomer",
  "quote.describe",
  "quote.pasteList",
  "quote.trim",
  "quote.import",
  "quote.assembled",
  "quote.unassembled",
  "quote.picture",
  "quote.copyText",
  "quote.copySimpleText",
  "quote.copyLink",
  "quote.create",
  "quote.openZoho",
  "quote.plandrel",
  "quote.undo",
  "quote.redo",
  "quote.clear",
  "sel.add",
  "sel.copy",
  "sel.copyId",
  "sel.openZoho",
  "sel.edit",
  "sel.refresh",
  "sel.pdf",
  "sel.email",
  "sel.text",
  "sel.combine",
  "sel.payment",
  "sel.refund",
  "sel.claimSquare",
  "sync.mode",
  "app.pin",
  "app.signIn",
  "app.demo",
  "app.settings",
  "app.updates",
  "app.chatgpt",
  "help.open",
  "help.tour",
  "appearance.scheme",
  "appearance.open",
] as const;

export function modeCommandID(mode: SearchMode): `mode:${SearchMode}` {
  return `mode:${mode}`;
}

export interface CommandRow extends Pick<PaletteCommand, "group" | "symbol" | "terms"> {
  readonly title: string | ((context: PaletteContext) => string);
  readonly shortcut?: string;
  /** Whether the command is available now. Missing if it always is. */
  readonly when?: (context: PaletteContext) => boolean;
}

export type CommandRows = { readonly [ID in (typeof PALETTE_COMMAND_IDS)[number]]?: CommandRow };

const ADD_TITLES: Partial<Record<SearchMode, string>> = {
  items: "Add to quote",
  customers: "Use for quote",
  quotes: "Load into quote",
};

const EDIT_TITLES: Partial<Record<SearchMode, string>> = {
  items: "Edit item…",
  customers: "Edit customer…",
  packages: "Edit package…",
};

/** Texts and conditions of the palette's commands. The function of each command is in `palettePicks.ts`. */
export const COMMAND_ROWS = {
  ...SHOP_COMMAND_ROWS,
  ...QUOTE_COMMAND_ROWS,
  "sel.add": {
    title: ({ mode }) => ADD_TITLES[mode] ?? "",
    group: "Selected",
    symbol: "cart.badge.plus",
    shortcut: "Alt+Enter",
    terms: ["cart", "increment", "customer", "load"],
    when: context => isSelected(context) && context.mode in ADD_TITLES,
  },
  "sel.copy": {
    title: "Copy details",
    group: "Selected",
    symbol: "doc.on.doc",
    shortcut: "Enter",
    terms: ["clipboard", "summary", "description"],
    when: showsSelected,
  },
  "sel.copyId": {
    title: ({ mode }) => (mode === "items" ? "Copy SKU" : mode === "customers" ? "Copy email" : "Copy number"),
    group: "Selected",
    symbol: "doc.on.clipboard",
    shortcut: "Mod+Shift+C",
    terms: ["clipboard", "sku", "email", "number", "identifier"],
    when: showsSelected,
  },
  "sel.openZoho": {
    title: "Open in Zoho",
    group: "Selected",
    symbol: "arrow.up.right.square",
    shortcut: "Mod+Enter",
    terms: ["books", "inventory", "browser"],
    when: context => showsSelected(context) && !context.isDemo,
  },
  "sel.edit": {
    title: ({ mode }) => EDIT_TITLES[mode] ?? "Edit record…",
    group: "Selected",
    symbol: "pencil",
    shortcut: "Mod+E",
    terms: ["change", "modify", "status", "salesperson", "sales rep", "line items"],
    when: context => showsSelected(context) && context.canOpenEditor,
  },
  "sel.refresh": {
    title: "Refresh",
    group: "Selected",
    symbol: "arrow.clockwise",
    shortcut: "Mod+R",
    terms: ["reload", "fetch", "update"],
    when: context => isSelected(context) && !context.isDemo && !context.isRefreshing,
  },
  "sel.pdf": {
    title: "PDF…",
    group: "Selected",
    symbol: "doc.richtext",
    shortcut: "Mod+Shift+P",
    terms: ["print", "view", "document"],
    when: context => showsSelected(context) && context.recordHasPDF,
  },
  "sel.email": {
    title: "Email…",
    group: "Selected",
    symbol: "envelope",
    terms: ["send", "message", "mail", "pdf"],
    when: canSendSelected,
  },
  "sel.text": {
    title: "Text…",
    group: "Selected",
    symbol: "message",
    terms: ["sms", "send", "message", "pdf"],
    when: canSendSelected,
  },
  "sel.combine": {
    title: "Combine quotes…",
    group: "Selected",
    symbol: "square.stack",
    terms: ["package", "bundle", "several quotes", "summary", "deposit"],
    when: context => showsSelected(context) && context.mode === "quotes" && context.canCombineQuotes,
  },
  "sync.mode": {
    title: "Sync this mode",
    group: "App",
    symbol: "arrow.triangle.2.circlepath",
    shortcut: "Mod+Shift+R",
    terms: ["rebuild", "directory", "reload", "refresh all"],
    when: ({ canSearch, isDemo, isSyncing }) => canSearch && !isDemo && !isSyncing,
  },
  "app.pin": {
    title: ({ isPinned }) => (isPinned ? "Unpin search" : "Pin search"),
    group: "App",
    symbol: "pin",
    shortcut: "Mod+L",
    terms: ["keep open", "stay on top", "lock", "click away"],
  },
  "app.signIn": {
    title: "Sign in to Quorvel",
    group: "App",
    symbol: "person.crop.circle",
    terms: ["log in", "login", "connect", "account", "zoho"],
    when: ({ canSearch, isConnected }) => !canSearch && !isConnected,
  },
  "app.demo": {
    title: "Try the demo",
    group: "App",
    symbol: "theatermasks",
    terms: ["sample", "sandbox", "fictional"],
    when: ({ canSearch }) => !canSearch,
  },
  "app.settings": {
    title: "Settings…",
    group: "App",
    symbol: "gearshape",
    shortcut: "Mod+,",
    terms: ["preferences", "options", "configure", "organization", "tax", "location"],
  },
  "app.updates": {
    title: "Check for Updates…",
    group: "App",
    symbol: "arrow.down.circle",
    terms: ["update", "upgrade", "new version", "install", "release"],
    when: ({ canCheckUpdates }) => canCheckUpdates,
  },
  "app.chatgpt": {
    title: "Talk to Tessan from your phone…",
    group: "App",
    symbol: "iphone",
    terms: ["chatgpt", "iphone", "control", "remote"],
    when: ({ canSearch }) => canSearch,
  },
  "help.open": {
    title: "Quorvel Tessan Help",
    group: "Help",
    symbol: "questionmark.circle",
    shortcut: "Mod+H",
    terms: ["help", "docs", "manual", "support"],
  },
  "help.tour": {
    title: "Take the tour",
    group: "Help",
    symbol: "play.circle",
    terms: ["walkthrough", "introduction", "onboarding"],
  },
  "appearance.scheme": {
    title: ({ isDark }) => (isDark ? "Switch to light mode" : "Switch to dark mode"),
    group: "Appearance",
    symbol: "circle.lefthalf.filled",
    terms: ["dark mode", "light mode", "night", "theme"],
  },
  "appearance.open": {
    title: "Appearance…",
    group: "Appearance",
    symbol: "paintpalette",
    terms: ["theme", "interface size", "contrast", "reduce motion", "font", "settings"],
  },
} as const satisfies CommandRows;

export type CommandID = keyof typeof COMMAND_ROWS;

function isSelected({ canSearch, hasSelection, needsAccess }: PaletteContext): boolean {
  return canSearch && hasSelection && !needsAccess;
}

/**
 * True if a record is selected and the quote pane is closed. The open pane hides the record and uses the same shortcuts
 * for the quote.
 */
function showsSelected(context: PaletteContext): boolean {
  return isSelected(context) && !context.composerOpen;
}

function canSendSelected(context: PaletteContext): boolean {
  return isSelected(context) && context.recordHasPDF && !context.isDemo;
}
