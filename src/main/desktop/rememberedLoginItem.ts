import { readFileSync, writeFileSync } from "node:fs";
import type { LoginItem } from "../../core/shell/loginItem";

interface Entry {
  readonly args: readonly string[];
  readonly isEnabled: boolean;
}

/** Startup setting for development. It is only saved in a file, so the app doesn't really start when the user signs in. */
export function rememberedLoginItem(file: () => string): LoginItem {
  const entries = (): readonly Entry[] => {
    try {
      return JSON.parse(readFileSync(file(), "utf8"));
    } catch {
      return [];
    }
  };
  const isFor = (args: readonly string[]) => (entry: Entry) => entry.args.join("\n") === args.join("\n");
  return {
    read: args => ({
      opensAtLogin: entries().some(isFor(args)),
      entries: entries().map(entry => ({ ...entry, scope: "user" })),
    }),
    write(args, opensAtLogin, isAllowed = true) {
      const others = entries().filter(entry => !isFor(args)(entry));
      writeFileSync(file(), JSON.stringify(opensAtLogin ? [...others, { args, isEnabled: isAllowed }] : others));
    },
  };
}
