type Makers<State> = Readonly<Record<string, () => State | Promise<State>>>;

const made = new WeakMap<() => unknown, unknown>();

/** Makes each state only once for all tests, because tests don't change it. */
function stateOf<Made>(make: () => Made): Made {
  const state = (made.get(make) as Made | undefined) ?? make();
  made.set(make, state);
  return state;
}

/** Functions that make each state only once. */
export function madeOnce<Given extends Makers<unknown>>(makers: Given): Given {
  return Object.fromEntries(Object.entries(makers).map(([name, make]) => [name, () => stateOf(make)])) as Given;
}

/** All states with their names. Made in parallel, because each waits for responses. */
export function statesOf<State>(makers: Makers<State>): Promise<readonly (readonly [string, State])[]> {
  return Promise.all(Object.entries(makers).map(async ([name, make]) => [name, await stateOf(make)] as const));
}
