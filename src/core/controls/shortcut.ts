/** Row of the keyboard help: a shortcut, or the heading of a group. */
export interface HelpShortcut {
  /** Keys as displayed: "Ctrl+Shift+C", or "↑ ↓" for a pair. Empty for the heading of a group. */
  readonly keys: string;
  readonly action: string;
}

export function shortcut(keys: string, action: string): HelpShortcut {
  return { keys, action };
}

export function section(title: string): HelpShortcut {
  return shortcut("", title);
}
