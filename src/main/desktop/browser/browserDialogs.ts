/*
 * Shows each dialog on the browser page with `screen.run` and hands its promise to
 * `windows.whileBoxIsOpen` before the caller gets the answer. Saving a file and choosing a folder
 * both go through `askPath`, which turns the typed text into an absolute path. Saving then adds a
 * missing ending and asks before it names an existing file.
 */
import { existsSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { homedir } from "node:os";
import { basename, extname, resolve } from "node:path";
import type { DesktopWindow, Dialogs } from "../desktop";
import { BrowserWindow } from "./browserWindow";
import type { Screen } from "./screen";
import type { WindowOrder } from "./windowOrder";

/** Simulates the system's dialogs on the desktop page. The user types file paths, because a page can't browse the disk. */
export function browserDialogs(screen: Screen, windows: WindowOrder): Dialogs {
  const dialogs: Dialogs = {
    ask: (question, window) => windows.whileBoxIsOpen(screen.run("ask", question, owner(window))),
    openFile: (options, window) => windows.whileBoxIsOpen(screen.run("openFile", options, owner(window))),

    async saveFile({ title, suggestion, type }, window) {
      const path = await askPath({ title, label: "Save as", path: fullPath(suggestion), button: "Save" }, window);
      if (!path) return null;
      // With the extensions ["pdf"], "notes" becomes "notes.pdf", while "notes.txt" stays as
      // typed. This comes before the check for an existing file, so that the check sees the final
      // name.
      const file = extname(path) ? path : `${path}.${type.extensions[0]}`;
      if (!existsSync(file)) return file;
      const answer = await dialogs.ask(
        {
          kind: "warning",
          title,
          message: `Replace “${basename(file)}”?`,
          detail: "A file with this name is already there.",
          buttons: ["Replace", "Cancel"],
          defaultButton: 1,
          cancelButton: 1,
        },
        window,
      );
      // The answer is the place of the button. 1 asks for a path again, starting from the refused
      // one, so null is returned only when the path box itself is cancelled.
      return answer === 0 ? file : dialogs.saveFile({ title, suggestion: file, type }, window);
    },

    async chooseFolder({ title, button, folder }, window) {
      const path = await askPath({ title, label: "Folder", path: folder ?? homedir(), button }, window);
      if (path) await mkdir(path, { recursive: true });
      return path;
    },
  };

  async function askPath(question: Parameters<typeof screen.run<"askPath">>[1], window?: DesktopWindow) {
    const path = await windows.whileBoxIsOpen(screen.run("askPath", question, owner(window)));
    return path && fullPath(path);
  }

  return dialogs;
}

/**
 * An absolute path stays as it is, and a relative one starts at the home folder.
 */
const fullPath = (path: string): string => resolve(homedir(), path);

function owner(window: DesktopWindow | undefined): number | null {
  return window instanceof BrowserWindow ? window.id : null;
}
