/** Groups of similar commands, such as all themes. The palette shows each group as a single row that opens it. */
export const PALETTE_FAMILIES = ["help-topic", "theme"] as const;

export type PaletteFamily = (typeof PALETTE_FAMILIES)[number];

export interface PaletteFamilyMember {
  readonly id: string;
  readonly title: string;
  readonly terms: readonly string[];
}

export const PALETTE_FAMILY_INFO = {
  "help-topic": {
    title: "Help topic",
    noun: "Help",
    group: "Help",
    terms: ["help", "docs", "guide", "how to"],
    symbol: "book",
    placeholder: "Search help topic…",
  },
  theme: {
    title: "Theme",
    noun: "Theme",
    group: "Appearance",
    terms: ["look", "colors", "colours", "style", "skin"],
    symbol: "swatchpalette",
    placeholder: "Search theme…",
  },
} as const;

export function familyMemberID(family: PaletteFamily, id: string): string {
  return `${family}:${id}`;
}
