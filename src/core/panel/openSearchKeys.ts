const KEYS = {
  optionSpace: "Alt+Space",
  controlOptionSpace: "Ctrl+Alt+Space",
  commandShiftSpace: "Ctrl+Shift+Space",
} as const;

/** Name of a global shortcut that can open the panel. Saved in the preferences. */
export type ShortcutPreset = keyof typeof KEYS;

export const SHORTCUT_PRESETS = Object.keys(KEYS) as readonly ShortcutPreset[];

/** Global shortcut as shown to the user and as registered with Windows: "Alt+Space". */
export function openSearchKeys(preset: ShortcutPreset): string {
  return KEYS[preset];
}
