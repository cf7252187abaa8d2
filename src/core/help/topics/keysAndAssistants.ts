/*
 * Holds two help topics as plain data, one for the command palette and one that gathers the
 * keyboard shortcuts in a single grouped list. Everything is built once, when the module loads:
 * the rows for the search modes are derived first, then spread into the second topic between
 * hand-written rows. The texts only describe the keys and bind nothing, so a key changed elsewhere
 * must be changed here too, except for the search modes.
 */
import { section, shortcut } from "../../controls/shortcut";
import { SearchMode } from "../../panel/searchMode";
import type { HelpTopic } from "../helpTopic";

/**
 * One row per search mode, in the order of SearchMode.allCases, so a mode added there shows up in
 * the list without an edit here. The map runs while this module loads, so SearchMode must be
 * initialised by then; an import cycle back to this module could break that.
 */
const SEARCH_MODE_SHORTCUTS = SearchMode.allCases.map(mode =>
  shortcut(SearchMode.shortcut(mode), SearchMode.title(mode)),
);

/**
 * In the flat shortcuts list, a section entry heads the rows after it up to the next section, so
 * moving a row can change its group. Keys repeat across groups, as Esc does with two meanings, and
 * can't serve as unique ids. Ctrl+K is spelled out in four places: the palette topic's title,
 * first step and shortcuts, and the full list.
 */
export const KEYS_AND_ASSISTANTS: readonly HelpTopic[] = [
  {
    id: "command-palette",
    title: "Command palette (Ctrl+K)",
    symbol: "command",
    summary: "Type what you want to do, and Tessan finds the command.",
    paragraphs: [
      "1. Press Ctrl+K in any Tessan window, or choose Command palette… in the tray icon's menu.",
      "2. Type a word or two, such as “copy SKU,” “pin” or “dark mode.”",
      "3. Choose a row with the arrow keys and press Enter.",
      "## What it lists",
      "- Only what you can do right now. Copy SKU, for example, is there while an item is selected.",
      "- Before you type, Recent shows up to five commands that you use most and used last. They also come sooner when you type their first letters.",
      "- Themes and help topics are found by name too. The rows Theme… and Help topic… list them all.",
      "Tip: A command that has keys of its own shows them at the right. Next time you can skip the palette.",
    ],
    shortcuts: [
      shortcut("Ctrl+K", "Open or close the palette"),
      shortcut("↑ ↓", "Choose a row"),
      shortcut("PgUp PgDn", "Jump eight rows"),
      shortcut("Enter", "Run the command"),
      shortcut("Backspace", "Back to all commands (empty field)"),
      shortcut("Esc", "Go back, or close the palette"),
    ],
    keywords: ["commands", "actions", "menu", "run", "launcher", "recent", "quick"],
  },
  {
    id: "shortcuts",
    title: "All keyboard shortcuts",
    symbol: "keyboard",
    summary: "Every key in one list, so your hands can stay on the keyboard.",
    paragraphs: [
      "Alt+Space works in any program; Settings › Preferences › Open search can change it. The other keys work while a Tessan window is in front.",
      "Tab moves from one button or menu to the next. Typing a letter takes you back to the search field.",
      "Tip: Rest the pointer on a button to see its keys.",
    ],
    shortcuts: [
      section("Open and move around"),
      shortcut("Alt+Space", "Open or close search"),
      shortcut("Esc", "Close search"),
      shortcut("Ctrl+K", "Open the command palette"),
      shortcut("Ctrl+L", "Pin or unpin the panel"),
      ...SEARCH_MODE_SHORTCUTS,
      shortcut("↑ ↓", "Select a result"),
      shortcut("Ctrl+[", "Previous category"),
      shortcut("Ctrl+]", "Next category"),
      shortcut("Ctrl+Shift+[", "Previous assembly filter"),
      shortcut("Ctrl+Shift+]", "Next assembly filter"),
      shortcut("Ctrl+Shift+R", "Sync this mode"),
      section("The selected result"),
      shortcut("Enter", "Copy the description"),
      shortcut("Ctrl+Shift+C", "Copy the SKU"),
      shortcut("Ctrl+Enter", "Open in Zoho"),
      shortcut("Ctrl+R", "Refresh it from Zoho"),
      shortcut("PgUp PgDn", "Scroll its details"),
      section("Other windows"),
      shortcut("Ctrl+,", "Open Settings"),
      shortcut("Ctrl+H", "Open Help"),
      shortcut("F1", "Open Help"),
      shortcut("Ctrl+W", "Close Settings or Help"),
      section("In Help"),
      shortcut("Ctrl+F", "Search help"),
      shortcut("↑ ↓", "Choose a topic"),
      shortcut("PgUp PgDn", "Scroll the topic"),
      shortcut("Esc", "Clear the search, then close Help"),
    ],
    keywords: ["keys", "hotkeys", "key list", "cheat sheet", "without the mouse", "function keys"],
  },
];
