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

/** These, and after them those of others whose IDs they lack. */
export function withOthers<Record extends { readonly id: string }>(
  records: readonly Record[],
  others: readonly Record[],
): readonly Record[] {
  const ids = new Set(records.map(({ id }) => id));
  return [...records, ...others.filter(({ id }) => !ids.has(id))];
}

/** Adds a value to those that a key has. */
export function fileUnder<Key, Value>(lists: Map<Key, Value[]>, key: Key, value: Value): void {
  const list = lists.get(key);
  if (list) list.push(value);
  else lists.set(key, [value]);
}

/** The values under their keys, each key's in the order in which they came. */
export function groupedBy<Value, Key>(
  values: Iterable<Value>,
  keyOf: (value: Value) => Key,
): ReadonlyMap<Key, readonly Value[]> {
  const groups = new Map<Key, Value[]>();
  for (const value of values) fileUnder(groups, keyOf(value), value);
  return groups;
}

/** With others in the place of those of their IDs. New ones come last. */
export function withChanged<Row extends { readonly id: string }>(
  rows: readonly Row[],
  changed: readonly Row[],
): readonly Row[] {
  const left = new Map(changed.map(row => [row.id, row]));
  const replaced = rows.map(row => {
    const now = left.get(row.id) ?? row;
    left.delete(row.id);
    return now;
  });
  return [...replaced, ...left.values()];
}

/** What has the most votes. Null without any, and where two have as many. */
export function majority<Key>(votes: readonly (readonly [key: Key, weight: number])[]): Key | null {
  const counts = new Map<Key, number>();
  for (const [key, weight] of votes) counts.set(key, (counts.get(key) ?? 0) + weight);
  const [first, second] = [...counts].sort(([, left], [, right]) => right - left);
  return first && first[1] !== second?.[1] ? first[0] : null;
}
