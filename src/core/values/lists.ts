/** Only value in the list. Null if the list is empty or has several values. */
export function theOnly<Value>(values: readonly Value[]): Value | null {
  return values.length === 1 ? (values[0] as Value) : null;
}

export function withID<Record extends { readonly id: string }>(
  records: readonly Record[],
  id: string | null | undefined,
): Record | null {
  return records.find(record => record.id === id) ?? null;
}

/** Appends the records of `others` whose IDs aren't in `records`. */
export function withOthers<Record extends { readonly id: string }>(
  records: readonly Record[],
  others: readonly Record[],
): readonly Record[] {
  const ids = new Set(records.map(({ id }) => id));
  return [...records, ...others.filter(({ id }) => !ids.has(id))];
}

/** Adds a value to the list of a key, and creates the list if it is missing. */
export function addToList<Key, Value>(lists: Map<Key, Value[]>, key: Key, value: Value): void {
  const list = lists.get(key);
  if (list) list.push(value);
  else lists.set(key, [value]);
}

/** Each group keeps the order of the values. */
export function groupedBy<Value, Key>(
  values: Iterable<Value>,
  keyOf: (value: Value) => Key,
): ReadonlyMap<Key, readonly Value[]> {
  const groups = new Map<Key, Value[]>();
  for (const value of values) addToList(groups, keyOf(value), value);
  return groups;
}

/** Replaces each row that has a new version with the same ID in `changed`. Appends the rows with new IDs. */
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

/** Key with the highest total weight. Null without votes, and in case of a tie. */
export function majority<Key>(votes: readonly (readonly [key: Key, weight: number])[]): Key | null {
  const counts = new Map<Key, number>();
  for (const [key, weight] of votes) counts.set(key, (counts.get(key) ?? 0) + weight);
  const [first, second] = [...counts].sort(([, left], [, right]) => right - left);
  return first && first[1] !== second?.[1] ? first[0] : null;
}
