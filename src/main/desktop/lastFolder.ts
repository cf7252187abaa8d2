import type { ChosenFile, Desktop, DesktopWindow, OpenFileOptions } from "./desktop";

export type FileToOpen = Omit<OpenFileOptions, "folder">;
/** Opens a file dialog and returns the chosen file. Null if the user cancelled. */
export type OpenFile = (file: FileToOpen) => Promise<ChosenFile | null>;

/** Returns a function that opens a file dialog in the folder of the last chosen file. */
export function fromLastFolder({ dialogs }: Pick<Desktop, "dialogs">, first: string | null) {
  let folder = first;
  return async (file: FileToOpen, window?: DesktopWindow): Promise<ChosenFile | null> => {
    const chosen = await dialogs.openFile({ ...file, folder }, window);
    folder = chosen?.folder ?? folder;
    return chosen;
  };
}
