import { deepEqual } from "../values/equal";
import { isObject } from "../values/json";

/** Three versions of a form or value, for merging the user's changes with changes by colleagues. */
export interface MergeInput<Value> {
  readonly typed: Value;
  /** The form or value as loaded when the user began to edit. */
  readonly before: Value;
  /** The form or value as Zoho has it now. */
  readonly now: Value;
}

/**
 * Merges the user's changes into the current version. Values that the user didn't change are taken from the current
 * version.
 */
export function typedOver<Value>({ typed, before, now }: MergeInput<Value>): Value {
  if (typed === before || now === null) return now; // Null means that the field can't be edited any more.
  if (typed instanceof Map && before instanceof Map && now instanceof Map) {
    return mapOver({ typed, before, now }) as Value;
  }
  if (!isObject(typed) || !isObject(before) || !isObject(now)) return deepEqual(typed, before) ? now : typed;
  const part = (name: string) => typedOver({ typed: typed[name], before: before[name], now: now[name] });
  return Object.fromEntries(Object.keys(now).map(name => [name, part(name)])) as Value;
}

/** Returns `now` without the changes by colleagues. Fields that the user didn't edit get their old value from `before`. */
export function asKnownToUser<Value>({ typed, before, now }: MergeInput<Value>): Value {
  const [mine, was, is] = [typed, before, now].map(partsOf);
  if (!mine || !was || !is || Array.isArray(now)) return deepEqual(typed, before) ? before : now;
  const parts = [...new Set([...was.keys(), ...is.keys()])].flatMap(key => {
    const part = asKnownToUser({ typed: mine.get(key), before: was.get(key), now: is.get(key) });
    return part === undefined ? [] : [[key, part] as const];
  });
  return (now instanceof Map ? new Map(parts) : Object.fromEntries(parts)) as Value;
}

/** True if a save ignored one of the user's changes. A value that Zoho has rounded or reformatted counts as saved. */
export function isLeftOut({ typed, before, now }: MergeInput<unknown>): boolean {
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

/** Merges maps: keeps entries that the user added, and drops entries that colleagues removed. */
function mapOver({ typed, before, now }: MergeInput<ReadonlyMap<unknown, unknown>>): ReadonlyMap<unknown, unknown> {
  const part = (key: unknown) => typedOver({ typed: typed.get(key), before: before.get(key), now: now.get(key) });
  const there = [...now].map(([key, value]) => [key, typed.has(key) ? part(key) : value] as const);
  const added = [...typed].filter(([key]) => !before.has(key) && !now.has(key));
  return new Map([...there, ...added]);
}
