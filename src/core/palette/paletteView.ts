import type { SymbolName } from "../bridge/symbols";
import type { PaletteFamily, PaletteFamilyMember } from "./paletteFamilies";
import type { PaletteUsage } from "./paletteUsage";

export const PALETTE_GROUPS = ["Go to", "Quote", "Selected", "App", "Help", "Appearance"] as const;

export interface PaletteCommand {
  readonly id: string;
  readonly title: string;
  readonly group: (typeof PALETTE_GROUPS)[number];
  /** Other words that find the command. */
  readonly terms: readonly string[];
  /** "Mod" stands for Ctrl: "Mod+Shift+C". */
  readonly shortcut: string | null;
  readonly symbol: SymbolName;
  /** Group whose members the row lists when picked. Null if the row runs a command. */
  readonly opens: PaletteFamily | null;
  readonly memberOf: PaletteFamily | null;
  /** Title and search words while only the command's group is listed: "Oak" in place of "Theme: Oak". */
  readonly member: PaletteFamilyMember | null;
  readonly inUse: boolean;
}

/** The page ranks the commands itself, so that the list changes with each letter without a delay. */
export interface PaletteState {
  readonly commands: readonly PaletteCommand[];
  readonly usage: PaletteUsage;
}

export interface PaletteIntents {
  paletteOpen(): void;
  paletteClose(): void;
  paletteRun(id: string): void;
}

export const PALETTE_TEXT = {
  placeholder: "Type a command, theme or help topic…",
  fieldLabel: "Search commands",
  dialogTitle: "Command palette",
  recent: "Recent",
  matches: "Commands",
  inUse: "In use",
} as const;

export function shortcutLabel(shortcut: string): string {
  return shortcut === "Mod+Shift+Z" ? "Ctrl+Y" : shortcut.replaceAll("Mod+", "Ctrl+");
}
