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

/**
 * The form as the person knows it once the record has what they typed: that is as the record has it, and all that they left
 * alone is as they found it.
 */
export function onceSaved<Value>({ typed, before, now }: Retyped<Value>): Value {
  const [mine, was, is] = [typed, before, now].map(partsOf);
  if (!mine || !was || !is || Array.isArray(now)) return deepEqual(typed, before) ? before : now;
  const parts = [...new Set([...was.keys(), ...is.keys()])].flatMap(key => {
    const part = onceSaved({ typed: mine.get(key), before: was.get(key), now: is.get(key) });
    return part === undefined ? [] : [[key, part] as const];
  });
  return (now instanceof Map ? new Map(parts) : Object.fromEntries(parts)) as Value;
}

/**
 * Whether the record has nothing of something that was typed over it: it has what it had before, or none. One that has it in
 * other words, such as a rounded rate or a text without its double spaces, has taken it.
 */
export function isLeftOut({ typed, before, now }: Retyped<unknown>): boolean {
  const [mine, was, is] = [typed, before, now].map(partsOf);
  if (mine && is && mine.size === is.size) {
    return [...mine].some(([key, part]) => isLeftOut({ typed: part, before: was?.get(key), now: is.get(key) }));
  }
  return !deepEqual(typed, now) && (Boolean(mine) || now === "" || deepEqual(now, before));
}

function partsOf(value: unknown): ReadonlyMap<unknown, unknown> | null {
  if (value instanceof Map) return value;
  return Array.isArray(value) || isObject(value) ? new Map(Object.entries(value)) : null;
}

/** With what was added here, and without what has gone from the record. */
function mapOver({ typed, before, now }: Retyped<ReadonlyMap<unknown, unknown>>): ReadonlyMap<unknown, unknown> {
  const part = (key: unknown) => typedOver({ typed: typed.get(key), before: before.get(key), now: now.get(key) });
  const there = [...now].map(([key, value]) => [key, typed.has(key) ? part(key) : value] as const);
  const added = [...typed].filter(([key]) => !before.has(key) && !now.has(key));
  return new Map([...there, ...added]);
}
