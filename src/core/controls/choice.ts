/** Option of a dropdown menu or of a row of choice buttons. */
export interface Choice<Value extends string = string> {
  readonly value: Value;
  readonly title: string;
}

export function choices<Value extends string>(
  values: readonly Value[],
  title: (value: Value) => string,
): readonly Choice<Value>[] {
  return values.map(value => ({ value, title: title(value) }));
}
