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

/** Somebody else writes them, so there are limits to what is kept. */
const KEPT_TEXTS = { most: 10_000, longest: 200 };

/** Makes a value once for each of the short texts that are asked for again and again. */
export function onceForText<Value>(make: (text: string) => Value): (text: string) => Value {
  const values = new Map<string, Value>();
  return text => {
    const kept = values.get(text);
    if (kept !== undefined) return kept;
    const value = make(text);
    if (values.size >= KEPT_TEXTS.most) values.clear();
    if (text.length <= KEPT_TEXTS.longest) values.set(text, value);
    return value;
  };
}
