/** Compiles only if the fake Electron's type is compatible with the real type. */
export type Fit<Electrons, Own extends Electrons> = Own;

/**
 * Checks only that Electron has these members. Their types may differ, because the fake Electron's objects are
 * incomplete.
 */
export type Named<Electrons, Names extends keyof Electrons> = Readonly<Record<Names, unknown>>;
