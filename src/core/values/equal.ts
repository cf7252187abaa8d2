import { Decimal } from "./decimal";
import { JSONNumber, type JSONObject } from "./json";

/** Compares data by value. A missing member equals null. */
export function deepEqual(left: unknown, right: unknown): boolean {
  if (left === right) return true;
  if (left === null || left === undefined) return right === null || right === undefined;
  if (typeof left !== "object" || typeof right !== "object" || right === null) return false;
  if (left instanceof Decimal || right instanceof Decimal) {
    return left instanceof Decimal && right instanceof Decimal && left.eq(right);
  }
  if (Array.isArray(left) || Array.isArray(right)) {
    if (!Array.isArray(left) || !Array.isArray(right) || left.length !== right.length) return false;
    return left.every((element, index) => deepEqual(element, right[index]));
  }
  if (left instanceof Set || right instanceof Set) {
    return (
      left instanceof Set &&
      right instanceof Set &&
      left.size === right.size &&
      [...left].every(element => right.has(element))
    );
  }
  return membersEqual(left as JSONObject, right as JSONObject);
}

function membersEqual(left: JSONObject, right: JSONObject): boolean {
  for (const name of Object.keys(left)) {
    if (!deepEqual(left[name], Object.hasOwn(right, name) ? right[name] : null)) return false;
  }
  return Object.keys(right).every(name => Object.hasOwn(left, name) || deepEqual(null, right[name]));
}

export function isOneOf<Value>(values: readonly Value[], value: unknown): value is Value {
  return values.some(each => each === value);
}

/** Deep copy of arrays, sets and objects. */
export function copy<Value>(value: Value): Value;
export function copy(value: unknown): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (value instanceof Decimal || value instanceof JSONNumber) return value;
  if (Array.isArray(value)) return value.map(element => copy(element));
  if (value instanceof Set) return new Set([...value].map(element => copy(element)));
  const members: Record<string, unknown> = { ...value };
  // The copy already has each name, so that assigning to `__proto__` can't change the prototype.
  for (const name of Object.keys(members)) members[name] = copy(members[name]);
  return members;
}
