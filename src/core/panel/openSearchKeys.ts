const KEYS = {
  optionSpace: "Alt+Space",
  controlOptionSpace: "Ctrl+Alt+Space",
  commandShiftSpace: "Ctrl+Shift+Space",
} as const;

/** A choice of the keys that open the panel from any program, by the name under which it is saved. */
export type ShortcutPreset = keyof typeof KEYS;

export const SHORTCUT_PRESETS = Object.keys(KEYS) as readonly ShortcutPreset[];

/** As people read them, and as the desktop takes them. */
export function openSearchKeys(preset: ShortcutPreset): string {
  return KEYS[preset];
}
