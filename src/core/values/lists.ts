/** Null for none, and for several. */
export function theOnly<Value>(values: readonly Value[]): Value | null {
  return values.length === 1 ? (values[0] as Value) : null;
}

export function withID<Record extends { readonly id: string }>(
  records: readonly Record[],
  id: string | null | undefined,
): Record | null {
  return records.find(record => record.id === id) ?? null;
}
