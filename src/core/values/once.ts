/** Makes a value once for each record, and keeps it as long as that lives. Records are replaced, never edited. */
export function onceForEach<Source extends object, Value extends object>(
  make: (source: Source) => Value,
): (source: Source) => Value {
  const values = new WeakMap<Source, Value>();
  return source => {
    const kept = values.get(source);
    if (kept) return kept;
    const value = make(source);
    values.set(source, value);
    return value;
  };
}
