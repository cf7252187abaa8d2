/** A key and what it does. */
export interface HelpShortcut {
  /** As on a key cap: "Ctrl+Shift+C", or "↑ ↓" for a pair. Empty for the heading of a group. */
  readonly keys: string;
  readonly action: string;
}

export function shortcut(keys: string, action: string): HelpShortcut {
  return { keys, action };
}

export function section(title: string): HelpShortcut {
  return shortcut("", title);
}
