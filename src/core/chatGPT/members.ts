import type { JSONObject } from "../values/json";

/** A message isn't what it has to be. */
export class MisfitError extends Error {
  override name = "MisfitError";
}

/** Reads a message strictly: each member once, and nothing may be left. `read` gives null for what doesn't fit. */
export class Members {
  private readonly left: Map<string, unknown>;

  constructor(message: JSONObject) {
    this.left = new Map(Object.entries(message));
  }

  has(name: string): boolean {
    return this.left.has(name);
  }

  /** Null for a member that isn't there. */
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
