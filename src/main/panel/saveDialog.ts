/*
 * Asks for the place of a file to be saved, and words the message for a failed write. The
 * suggested path is built first, then the dialog runs inside `overPanel`, so that the panel stays
 * open while the dialog has the focus.
 */
import { join } from "node:path";
import { describe } from "../../core/values/errors";
import type { Desktop, FileType, SystemFolder } from "../desktop/desktop";
import type { OverPanel } from "./panelWindow";

export const PDF_FILE: FileType = { name: "PDF document", extensions: ["pdf"] };

interface SuggestedFile {
  readonly title: string;
  /**
   * A key that `desktop.folder` turns into a path, not a path itself.
   */
  readonly folder: SystemFolder;
  readonly name: string;
  readonly type: FileType;
}

/** Asks the user where to save a file. Null if they cancel. */
export function askForFile(desktop: Desktop, overPanel: OverPanel, file: SuggestedFile): Promise<string | null> {
  const { title, folder, name, type } = file;
  const suggestion = join(desktop.folder(folder) ?? "", name);
  return overPanel(panel => desktop.dialogs.saveFile({ title, suggestion, type }, panel));
}

export function whyNotWritten(error: unknown): string {
  return `${describe(error)} Try again once that is over, or choose another place.`;
}
