import { EventEmitter } from "node:events";
import { Known } from "./known";

/**
 * Checks event names and listener arguments against Electron's types. A wrong event becomes `never`, so that code
 * emitting it doesn't compile.
 */
export type EventsOf<Source extends { on: unknown }, Events extends Heard<Events>> = {
  readonly [Name in keyof Events]: Source["on"] extends Listen<Name, Events[Name]> ? Events[Name] : never;
};

type Heard<Events> = { readonly [Name in keyof Events]: readonly unknown[] };
type Listen<Name, Given extends readonly unknown[]> = (name: Name, listener: (...heard: Given) => void) => unknown;

export abstract class Emitter<Events extends Heard<Events>> extends Known {
  private readonly listeners = new EventEmitter();

  constructor(private readonly names: readonly (keyof Events & string)[]) {
    super();
  }

  on<Name extends keyof Events & string>(name: Name, listener: (...heard: Events[Name]) => void): this {
    if (!this.names.includes(name)) throw new Error(`The double of Electron has no event ${name}.`);
    this.listeners.on(name, listener);
    return this;
  }

  protected isHeard(name: keyof Events & string): boolean {
    return this.listeners.listenerCount(name) > 0;
  }

  /** Reports an error in a listener as uncaught and continues, as Electron does. */
  protected emit<Name extends keyof Events & string>(name: Name, ...heard: Events[Name]): void {
    try {
      this.listeners.emit(name, ...heard);
    } catch (error) {
      process.emit("uncaughtException", error instanceof Error ? error : new Error(String(error)));
    }
  }
}

export class PreventableEvent extends Known implements Electron.Event {
  defaultPrevented = false;

  preventDefault(): void {
    this.defaultPrevented = true;
  }
}
