import type { JSONObject } from "../values/json";

/** Thrown if a message from the service is invalid. */
export class MisfitError extends Error {
  override name = "MisfitError";
}

/** Reads the fields of a message and rejects unknown ones. `read` returns null for an invalid value. */
export class Members {
  private readonly left: Map<string, unknown>;

  constructor(message: JSONObject) {
    this.left = new Map(Object.entries(message));
  }

  has(name: string): boolean {
    return this.left.has(name);
  }

  /** Reads a field that may be missing. Returns null if it is missing, and throws if its value is invalid. */
  take<Value>(name: string, read: (value: unknown) => Value | null): Value | null {
    return this.has(name) ? this.need(name, read) : null;
  }

  need<Value>(name: string, read: (value: unknown) => Value | null): Value {
    const value = read(this.left.get(name));
    if (value === null) throw new MisfitError();
    this.left.delete(name);
    return value;
  }

  finish(): void {
    if (this.left.size > 0) throw new MisfitError();
  }
}
