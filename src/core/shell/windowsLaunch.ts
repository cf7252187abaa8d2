import type { LoginItemState } from "./loginItem";

const LOGIN = "--login";

/** Rules for how the app starts, depending on whether Windows, the installer or an update started it. */
export const WindowsLaunch = {
  loginArgs: [LOGIN] as readonly string[],

  /** True if the panel opens when the app starts. After an automatic start, it opens only if the app isn't connected yet. */
  showsSearch(args: readonly string[], connected: boolean): boolean {
    return args.includes("--installed") || !connected || !(args.includes(LOGIN) || args.includes("--updated"));
  },

  /**
   * Finds an earlier version's startup entry, which must be replaced. Null if there is none. `enabled` is false if the
   * user turned it off.
   */
  legacyMove(current: LoginItemState, legacy: LoginItemState): { readonly enabled: boolean } | null {
    if (current.opensAtLogin || !legacy.opensAtLogin) return null;
    const entry = legacy.entries.find(({ scope, args }) => scope !== "machine" && !args.includes(LOGIN));
    return { enabled: entry?.isEnabled ?? true };
  },

  /**
   * True if Windows starts the app when the user signs in. False if the user has turned the entry off in Windows' list
   * of startup apps.
   */
  startsAtLogin({ opensAtLogin, entries }: LoginItemState): boolean {
    const own = entries.filter(({ scope }) => scope !== "machine");
    return opensAtLogin && (own.length === 0 || own.some(({ isEnabled }) => isEnabled));
  },
};
