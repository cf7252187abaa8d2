/** All of a feature's states, with their names. They are made side by side, since each waits for its answers. */
export function statesOf<State>(makers: {
  readonly [name: string]: () => State | Promise<State>;
}): Promise<readonly (readonly [string, State])[]> {
  return Promise.all(Object.entries(makers).map(async ([name, make]) => [name, await make()] as const));
}
