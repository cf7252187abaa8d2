/**
 * Calls `make` once for each record and caches the result. Records are replaced, never edited, so the cached results
 * stay valid.
 */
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

/** Maximum number of cached texts, and maximum length of each. Limits the memory that they use. */
const KEPT_TEXTS = { most: 10_000, longest: 200 };

/** Caches the result for each short text, because the same texts are needed again and again. */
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
