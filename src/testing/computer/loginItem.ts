/*
 * Keeps login entries in memory, where reading and writing share one filter that sets aside the
 * user entry with the given arguments.
 */
import type { LoginItem, LoginItemState } from "../../core/shell/loginItem";

export class MemoryLoginItem implements LoginItem {
  constructor(public entries: LoginItemState["entries"] = []) {}

  read(args: readonly string[]): LoginItemState {
    return { opensAtLogin: this.without(args).length < this.entries.length, entries: this.entries };
  }

  write(args: readonly string[], opensAtLogin: boolean, isEnabled = true): void {
    // Dropping the match first keeps a repeated write from adding a duplicate.
    this.entries = [...this.without(args), ...(opensAtLogin ? [{ args, scope: "user", isEnabled }] : [])];
  }

  private without(args: readonly string[]): LoginItemState["entries"] {
    return this.entries.filter(entry => entry.scope !== "user" || entry.args.join() !== args.join());
  }
}
