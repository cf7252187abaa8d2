import type { Clipboard } from "../desktop";
import type { Screen } from "./screen";

export function browserClipboard(screen: Screen): Clipboard {
  /** For a browser that lets the page write but not read. */
  let written = "";
  /** Without a page, writing waits for one, and nobody has to wait with it. */
  const whileOpen = async (done: Promise<void>): Promise<void> => {
    if (screen.isOpen) await done;
  };
  return {
    async readText() {
      return (screen.isOpen ? await screen.run("readText") : null) ?? written;
    },
    writeText(text) {
      written = text;
      return whileOpen(screen.run("writeText", text));
    },
    writePicture(png) {
      written = "";
      return whileOpen(screen.run("writePicture", png));
    },
  };
}
