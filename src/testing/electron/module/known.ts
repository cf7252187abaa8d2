/** Asked for whatever an object of the double doesn't have. `undefined` could pass for Electron's answer. */
const UNKNOWN: object = new Proxy(
  {},
  {
    get(target, name, asked) {
      // What runs of itself looks for these, as `await` does for `then`.
      if (typeof name === "symbol" || name in target || name === "then" || name === "toJSON") {
        return Reflect.get(target, name, asked);
      }
      throw new Error(`The double of Electron doesn't know ${asked.constructor.name}.${name}.`);
    },
  },
);

/** An object that throws when it is asked for a member that it doesn't have. */
export abstract class Known {}
Object.setPrototypeOf(Known.prototype, UNKNOWN);

/** Throws at an option for which Electron would do something and the double wouldn't. */
export function checkOptions<Options extends object>(options: Options, known: readonly (keyof Options)[]): void {
  const names: readonly PropertyKey[] = known;
  const unknown = Object.keys(options).filter(name => !names.includes(name));
  if (unknown.length > 0) throw new Error(`The double of Electron doesn't know the options ${unknown.join(", ")}.`);
}

const OUTLIVING: readonly PropertyKey[] = ["isDestroyed", "constructor", "on"];

/** From now on each call of it throws, as those of a closed window do. */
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
