import { deepEqual } from "../values/equal";
import { isObject } from "../values/json";

/** A form, or a part of one. */
export interface Retyped<Value> {
  readonly typed: Value;
  /** As the person found it. */
  readonly before: Value;
  /** As the record has it now. */
  readonly now: Value;
}

/** What somebody typed, over the record as it is now. What they left alone is as the record has it. */
export function typedOver<Value>({ typed, before, now }: Retyped<Value>): Value {
  if (typed === before || now === null) return now; // Null isn't there to be typed in any more.
  if (typed instanceof Map && before instanceof Map && now instanceof Map) {
    return mapOver({ typed, before, now }) as Value;
  }
  if (!isObject(typed) || !isObject(before) || !isObject(now)) return deepEqual(typed, before) ? now : typed;
  const part = (name: string) => typedOver({ typed: typed[name], before: before[name], now: now[name] });
  return Object.fromEntries(Object.keys(now).map(name => [name, part(name)])) as Value;
}

/** With what was added here, and without what has gone from the record. */
function mapOver({ typed, before, now }: Retyped<ReadonlyMap<unknown, unknown>>): ReadonlyMap<unknown, unknown> {
  const part = (key: unknown) => typedOver({ typed: typed.get(key), before: before.get(key), now: now.get(key) });
  const there = [...now].map(([key, value]) => [key, typed.has(key) ? part(key) : value] as const);
  const added = [...typed].filter(([key]) => !before.has(key) && !now.has(key));
  return new Map([...there, ...added]);
}
