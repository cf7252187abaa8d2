import type { FieldReport } from "../../core/bridge/fieldReport";
import { isObject } from "../../core/values/json";

/** Runs the intent with this name, and logs any error. Returns false if the table has no such intent. */
export function runIntent(table: object, name: unknown, args: readonly unknown[]): boolean {
  const entry = ownFunction(table, name);
  if (!entry) return false;
  const run = async () => entry(...args); // Async, so that one handler logs errors thrown now and later.
  run().catch(error => console.error(error));
  return true;
}

/**
 * Answers a request from a page, by calling the function with this name in `table`. Returns null if there is no such
 * function.
 */
export async function answerRequest(table: object, name: unknown, args: readonly unknown[]): Promise<unknown> {
  return (await ownFunction(table, name)?.(...args)) ?? null;
}

type Joined<Tables> = Tables extends readonly [infer First, ...infer Rest] ? First & Joined<Rest> : unknown;

/** Combines the message handlers of all features into one object. Throws if two handlers have the same name. */
export function joined<const Tables extends readonly object[]>(...tables: Tables): Joined<Tables> {
  const names = tables.flatMap(table => Object.keys(table));
  const repeated = names.find((name, place) => names.indexOf(name) !== place);
  if (repeated) throw new Error(`Two entries are named ${repeated}.`);
  return Object.assign({}, ...tables);
}

function ownFunction(table: object, name: unknown): ((...args: readonly unknown[]) => unknown) | null {
  if (typeof name !== "string" || !Object.hasOwn(table, name)) return null;
  const entry: unknown = Reflect.get(table, name);
  return typeof entry === "function" ? (...args) => Reflect.apply(entry, table, args) : null;
}

export const NO_FOCUS: FieldReport = {
  editing: false,
  textEmpty: true,
  changed: false,
  modal: false,
  control: false,
  search: false,
  menu: false,
  arrows: false,
};

/** Checks a page's report about its focus. Null if the report is invalid. */
export function fieldReport(value: unknown): FieldReport | null {
  if (!isObject(value)) return null;
  return {
    editing: value.editing === true,
    textEmpty: value.textEmpty !== false,
    changed: value.changed === true,
    modal: value.modal === true,
    control: value.control === true,
    search: value.search === true,
    menu: value.menu === true,
    arrows: value.arrows === true,
  };
}
