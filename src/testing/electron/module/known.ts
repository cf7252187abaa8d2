/** Throws at members that a fake object lacks, because `undefined` could pass for Electron's answer. */
const UNKNOWN: object = new Proxy(
  {},
  {
    get(target, name, asked) {
      // JavaScript itself reads these, as `await` reads `then`.
      if (typeof name === "symbol" || name in target || name === "then" || name === "toJSON") {
        return Reflect.get(target, name, asked);
      }
      throw new Error(`The double of Electron doesn't know ${asked.constructor.name}.${name}.`);
    },
  },
);

/** Base class of the fake Electron's objects. Reading an unknown member throws. */
export abstract class Known {}
Object.setPrototypeOf(Known.prototype, UNKNOWN);

/** Throws at options that Electron supports and the fake Electron doesn't. */
export function checkOptions<Options extends object>(options: Options, known: readonly (keyof Options)[]): void {
  const names: readonly PropertyKey[] = known;
  const unknown = Object.keys(options).filter(name => !names.includes(name));
  if (unknown.length > 0) throw new Error(`The double of Electron doesn't know the options ${unknown.join(", ")}.`);
}

const OUTLIVING: readonly PropertyKey[] = ["isDestroyed", "constructor", "on"];

/** Makes every further call of the object throw, like calls of a closed window. */
export function destroy(object: Known): void {
  const living: object = Object.getPrototypeOf(object);
  const dead = new Proxy(living, {
    get(target, name, asked) {
      if (typeof name === "symbol" || OUTLIVING.includes(name)) return Reflect.get(target, name, asked);
      throw new TypeError("Object has been destroyed");
    },
  });
  Object.setPrototypeOf(object, dead);
}
