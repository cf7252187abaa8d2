import type { SymbolName } from "../bridge/symbols";
import type { PaletteFamily, PaletteFamilyMember } from "./paletteFamilies";
import type { PaletteUsage } from "./paletteUsage";

export const PALETTE_GROUPS = ["Go to", "Quote", "Selected", "App", "Help", "Appearance"] as const;

/** One row of the palette. */
export interface PaletteCommand {
  readonly id: string;
  readonly title: string;
  readonly group: (typeof PALETTE_GROUPS)[number];
  /** What else it is found by. */
  readonly terms: readonly string[];
  /** "Mod" is Ctrl: "Mod+Shift+C". */
  readonly shortcut: string | null;
  readonly symbol: SymbolName;
  /** It runs nothing, but lists that family's members. */
  readonly opens: PaletteFamily | null;
  readonly memberOf: PaletteFamily | null;
  /** How it is named and found among its family alone. */
  readonly member: PaletteFamilyMember | null;
  readonly inUse: boolean;
}

/** The page ranks the rows itself, so that a letter typed needs no answer. */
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
