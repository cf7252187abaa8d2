/** Something of the double that does where Electron has its own. Otherwise it doesn't compile. */
export type Fit<Electrons, Own extends Electrons> = Own;

/** Members that Electron has too. The double's take or give objects of its own, which have only a part of Electron's. */
export type Named<Electrons, Names extends keyof Electrons> = Readonly<Record<Names, unknown>>;
