const made = new WeakMap<() => unknown, unknown>();

/** All of a feature's states, with their names. They are made side by side, since each waits for its answers, and once for all windows. */
export function statesOf<State>(makers: {
  readonly [name: string]: () => State | Promise<State>;
}): Promise<readonly (readonly [string, State])[]> {
  return Promise.all(
    Object.entries(makers).map(async ([name, make]) => {
      const state = made.get(make) ?? make();
      made.set(make, state);
      return [name, (await state) as State] as const;
    }),
  );
}
