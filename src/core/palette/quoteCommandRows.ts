import type { CommandRows } from "./commandRows";
import type { PaletteContext } from "./paletteContext";

/**
 * Palette commands for the quote. Conditions with `composerOpen` needn't check `canSearch`, because it is always true
 * then.
 */
export const QUOTE_COMMAND_ROWS = {
  "quote.toggle": {
    title: ({ composerOpen }) => (composerOpen ? "Hide quote" : "Show quote"),
    group: "Quote",
    symbol: "cart",
    shortcut: "Mod+0",
    terms: ["composer", "total", "cart"],
    when: ({ canSearch }) => canSearch,
  },
  "quote.newCustomer": {
    title: "Quote for a new customer",
    group: "Quote",
    symbol: "person.badge.plus",
    shortcut: "Mod+Shift+N",
    terms: ["new customer", "walk-in", "lead", "create customer"],
    when: ({ canSearch }) => canSearch,
  },
  "quote.describe": {
    title: "Describe a quote…",
    group: "Quote",
    symbol: "text.bubble",
    shortcut: "Mod+Shift+D",
    terms: ["draft", "dictate", "voice", "ai", "claude"],
    when: ({ canSearch }) => canSearch,
  },
  "quote.pasteList": {
    title: "Paste a list…",
    group: "Quote",
    symbol: "list.bullet.clipboard",
    shortcut: "Mod+Alt+V",
    terms: ["cabinet list", "import", "match", "spreadsheet"],
    when: ({ canSearch, canEditDraft }) => canSearch && canEditDraft,
  },
  "quote.trim": {
    title: "Toe kick & molding…",
    group: "Quote",
    symbol: "ruler",
    shortcut: "Mod+Alt+T",
    terms: ["toe kick", "molding", "moulding", "trim", "crown", "light rail"],
    when: ({ canSearch, canEditDraft }) => canSearch && canEditDraft,
  },
  "quote.import": {
    title: "Import a quote…",
    group: "Quote",
    symbol: "doc.on.clipboard",
    terms: ["paste", "quote text", "quote picture", "reuse", "replace"],
    when: ({ canSearch, canImportQuote }) => canSearch && canImportQuote,
  },
  "quote.assembled": {
    title: "Convert to assembled",
    group: "Quote",
    symbol: "wrench.and.screwdriver",
    shortcut: "Mod+Alt+A",
    terms: ["assembly", "ws", "convert"],
    when: context => showsLines(context) && context.canEditDraft,
  },
  "quote.unassembled": {
    title: "Convert to unassembled",
    group: "Quote",
    symbol: "wrench",
    shortcut: "Mod+Alt+U",
    terms: ["assembly", "convert"],
    when: context => showsLines(context) && context.canEditDraft,
  },
  "quote.picture": {
    title: "Create quote picture…",
    group: "Quote",
    symbol: "photo",
    shortcut: "Mod+Alt+P",
    terms: ["image", "photo", "share"],
    when: showsLines,
  },
  "quote.copyText": {
    title: "Copy quote text",
    group: "Quote",
    symbol: "doc.on.doc",
    shortcut: "Mod+Shift+C",
    terms: ["clipboard", "text-only"],
    when: showsLines,
  },
  "quote.copySimpleText": {
    title: "Copy simple quote text",
    group: "Quote",
    symbol: "text.alignleft",
    terms: ["clipboard", "short", "export"],
    when: showsLines,
  },
  "quote.copyLink": {
    title: "Copy quote link",
    group: "Quote",
    symbol: "link",
    shortcut: "Mod+Alt+C",
    terms: ["url", "books link", "share"],
    when: ({ hasQuoteLink }) => hasQuoteLink,
  },
  "quote.create": {
    title: ({ createTitle }) => createTitle,
    group: "Quote",
    symbol: "text.badge.plus",
    shortcut: "Mod+Enter",
    terms: ["books", "draft", "zoho", "create"],
    when: ({ composerOpen, canCreateOrOpen }) => composerOpen && canCreateOrOpen,
  },
  "quote.openZoho": {
    title: "Open quote in Zoho",
    group: "Quote",
    symbol: "arrow.up.right.square",
    terms: ["books", "created quote"],
    when: ({ hasCreatedQuote }) => hasCreatedQuote,
  },
  "quote.plandrel": {
    title: "Open in Plandrel",
    group: "Quote",
    symbol: "square.grid.2x2",
    terms: ["plandrel", "design"],
    when: ({ hasPlandrelLink }) => hasPlandrelLink,
  },
  "quote.undo": {
    title: ({ undoTitle }) => `Undo: ${undoTitle}`,
    group: "Quote",
    symbol: "arrow.uturn.backward.circle",
    shortcut: "Mod+Z",
    terms: ["undo", "revert", "take back"],
    when: ({ composerOpen, canUndo }) => composerOpen && canUndo,
  },
  "quote.redo": {
    title: ({ redoTitle }) => `Redo: ${redoTitle}`,
    group: "Quote",
    symbol: "arrow.uturn.forward.circle",
    shortcut: "Mod+Shift+Z",
    terms: ["redo", "again", "put back"],
    when: ({ composerOpen, canRedo }) => composerOpen && canRedo,
  },
  "quote.clear": {
    title: "Clear quote",
    group: "Quote",
    symbol: "trash",
    shortcut: "Mod+Shift+Backspace",
    terms: ["reset", "empty", "start over", "delete"],
    when: ({ composerOpen, hasDraftChanges }) => composerOpen && hasDraftChanges,
  },
} as const satisfies CommandRows;

function showsLines({ composerOpen, hasLines }: PaletteContext): boolean {
  return composerOpen && hasLines;
}
