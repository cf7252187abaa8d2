import { Decimal } from "./decimal";
import { isObject } from "./json";

/**
 * Function that checks whether data from a file has the expected type. Copies nothing, so that large files are checked
 * fast.
 */
export type Shape<Value> = (value: unknown) => value is Value;

const LATEST_MOMENT = 8.64e15;

export const isText: Shape<string> = value => typeof value === "string";
export const isFlag: Shape<boolean> = value => typeof value === "boolean";
export const isDecimal: Shape<Decimal> = value => value instanceof Decimal;
/** True for a time in ms that a `Date` can represent. */
export const isTime: Shape<number> = (value): value is number =>
  typeof value === "number" && Math.abs(value) <= LATEST_MOMENT;

export function orNull<Value>(shape: Shape<Value>): Shape<Value | null> {
  return (value): value is Value | null => value === null || shape(value);
}

export function orMissing<Value>(shape: Shape<Value>): Shape<Value | undefined> {
  return (value): value is Value | undefined => value === undefined || shape(value);
}

export function listOf<Value>(shape: Shape<Value>): Shape<readonly Value[]> {
  return (value): value is readonly Value[] => Array.isArray(value) && value.every(shape);
}

/** Builds a check for an object's fields. TypeScript requires every field of the type, so that none is forgotten. */
export function recordOf<Row extends object>(
  fields: {
    readonly [Field in keyof Row]-?: Shape<Row[Field]>;
  },
): Shape<Row> {
  const [names, shapes] = [Object.keys(fields), Object.values<Shape<unknown>>(fields)];
  return (value): value is Row => {
    if (!isObject(value)) return false;
    for (let place = 0; place < names.length; place += 1) {
      if (!shapes[place]?.(value[names[place] as string])) return false;
    }
    return true;
  };
}
