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
  /** Group of commands that the palette lists when this row is picked. Null if the row runs a command itself. */
  readonly opens: PaletteFamily | null;
  readonly memberOf: PaletteFamily | null;
  /**
   * Shorter title for the list of a single group: "Oak" in the list of themes, "Theme: Oak" elsewhere. Null if the
   * command is in no group.
   */
  readonly member: PaletteFamilyMember | null;
  readonly inUse: boolean;
}

/**
 * All available commands. The page filters and ranks them itself, so that the list responds to each letter without a
 * delay.
 */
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
