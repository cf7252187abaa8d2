/*
 * Exposes a preload script's API on `window` as copies, converting arguments on the way in and
 * results on the way out with the same recursive function.
 */
import type { ContextBridge } from "electron";
import { isObject } from "../../../core/values/json";

export const contextBridge = {
  exposeInMainWorld(name: string, api: unknown): void {
    // The property is neither writable nor configurable, so exposing the same name twice throws.
    Object.defineProperty(window, name, { value: bridged(api), enumerable: true });
  },
} satisfies Pick<ContextBridge, "exposeInMainWorld">;

/** Copies values between the preload script and the page, as Electron does. Functions are wrapped instead. */
function bridged(value: unknown): unknown {
  if (typeof value === "function") return (...args: readonly unknown[]) => bridged(value(...args.map(bridged)));
  if (value instanceof Promise) return value.then(bridged);
  if (Array.isArray(value)) return value.map(bridged);
  if (!isObject(value)) return structuredClone(value);
  return Object.freeze(Object.fromEntries(Object.entries(value).map(([name, member]) => [name, bridged(member)])));
}
