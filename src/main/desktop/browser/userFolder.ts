/*
 * Works out a system folder from environment variables and the home folder; only pictures and
 * documents are checked on disk, and give null if missing.
 */
import { existsSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { join } from "node:path";
import type { SystemFolder } from "../desktop";

export function userFolder(name: SystemFolder): string | null {
  const home = homedir();
  const { platform, env } = process;
  switch (name) {
    case "applicationData":
      if (platform === "win32") return env.APPDATA ?? join(home, "AppData", "Roaming");
      if (platform === "darwin") return join(home, "Library", "Application Support");
      // With `||`, an empty XDG_CONFIG_HOME counts as unset and gives .config too.
      return env.XDG_CONFIG_HOME || join(home, ".config");
    case "pictures":
      return existing(join(home, "Pictures"));
    case "documents":
      return existing(join(home, "Documents"));
    case "temporary":
      return tmpdir();
  }
}

const existing = (folder: string): string | null => (existsSync(folder) ? folder : null);
