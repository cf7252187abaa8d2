type Makers<State> = Readonly<Record<string, () => State | Promise<State>>>;

const made = new WeakMap<() => unknown, unknown>();

/** A state is only looked at, so it is made once for all tests and windows. */
function stateOf<Made>(make: () => Made): Made {
  const state = (made.get(make) as Made | undefined) ?? make();
  made.set(make, state);
  return state;
}

/** The same makers, whose states are made once. */
export function madeOnce<Given extends Makers<unknown>>(makers: Given): Given {
  return Object.fromEntries(Object.entries(makers).map(([name, make]) => [name, () => stateOf(make)])) as Given;
}

/** All of a feature's states, with their names. They are made side by side, since each waits for its answers. */
export function statesOf<State>(makers: Makers<State>): Promise<readonly (readonly [string, State])[]> {
  return Promise.all(Object.entries(makers).map(async ([name, make]) => [name, await stateOf(make)] as const));
}
