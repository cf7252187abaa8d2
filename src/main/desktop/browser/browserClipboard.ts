import type { Clipboard } from "../desktop";
import type { Screen } from "./screen";

export function browserClipboard(screen: Screen): Clipboard {
  /** Last text that was copied, for browsers in which a page can't read the clipboard. */
  let written = "";
  /**
   * Waits until the browser has copied the text or picture. Doesn't wait if no page is open. The next page that opens
   * then copies it.
   */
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
