import type { LoginItemState } from "./loginItem";

const LOGIN = "--login";

/** Rules for how the app starts, depending on whether Windows, the installer or an update started it. */
export const WindowsLaunch = {
  loginArgs: [LOGIN] as readonly string[],

  /**
   * Returns false if the app should stay in the tray: after an update, or when the user signs in to Windows. If the app
   * isn't connected yet, the panel opens anyway.
   */
  showsSearch(args: readonly string[], connected: boolean): boolean {
    return args.includes("--installed") || !connected || !(args.includes(LOGIN) || args.includes("--updated"));
  },

  /**
   * Finds the login entry of an earlier version, which has no arguments and must be replaced. `enabled` tells if the
   * user had it turned on. Null if there is nothing to replace.
   */
  legacyMove(current: LoginItemState, legacy: LoginItemState): { readonly enabled: boolean } | null {
    if (current.opensAtLogin || !legacy.opensAtLogin) return null;
    const entry = legacy.entries.find(({ scope, args }) => scope !== "machine" && !args.includes(LOGIN));
    return { enabled: entry?.isEnabled ?? true };
  },

  /**
   * False if the user turned the entry off in Windows' list of startup apps. It is still listed there, but starts
   * nothing.
   */
  startsAtLogin({ opensAtLogin, entries }: LoginItemState): boolean {
    const own = entries.filter(({ scope }) => scope !== "machine");
    return opensAtLogin && (own.length === 0 || own.some(({ isEnabled }) => isEnabled));
  },
};
