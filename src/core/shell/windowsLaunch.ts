import type { LoginItemState } from "./loginItem";

const LOGIN = "--login";

/** How Windows, the installer and an update start the app. */
export const WindowsLaunch = {
  loginArgs: [LOGIN] as readonly string[],

  /** A start that the person didn't ask for stays in the tray, unless there is something to set up. */
  showsSearch(args: readonly string[], connected: boolean): boolean {
    return args.includes("--installed") || !connected || !(args.includes(LOGIN) || args.includes("--updated"));
  },

  /** Earlier versions' login entry had no arguments. Gives how the one in its place is made, null when none is due. */
  legacyMove(current: LoginItemState, legacy: LoginItemState): { readonly enabled: boolean } | null {
    if (current.opensAtLogin || !legacy.opensAtLogin) return null;
    const entry = legacy.entries.find(({ scope, args }) => scope !== "machine" && !args.includes(LOGIN));
    return { enabled: entry?.isEnabled ?? true };
  },

  /** An entry that the person turned off in Windows' own list is still there, and starts nothing. */
  startsAtLogin({ opensAtLogin, entries }: LoginItemState): boolean {
    const own = entries.filter(({ scope }) => scope !== "machine");
    return opensAtLogin && (own.length === 0 || own.some(({ isEnabled }) => isEnabled));
  },
};
