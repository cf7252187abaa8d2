import type { Clipboard } from "../desktop";
import type { Screen } from "./screen";

export function browserClipboard(screen: Screen): Clipboard {
  /** Last text that was copied, for browsers in which a page can't read the clipboard. */
  let written = "";
  /** If no page is open, copying is postponed until one is. The caller doesn't wait for that. */
  const unlessClosed = async (done: Promise<void>): Promise<void> => {
    if (screen.isOpen) await done;
  };
  return {
    async readText() {
      return (screen.isOpen ? await screen.run("readText") : null) ?? written;
    },
    writeText(text) {
      written = text;
      return unlessClosed(screen.run("writeText", text));
    },
    writePicture(png) {
      written = "";
      return unlessClosed(screen.run("writePicture", png));
    },
  };
}
