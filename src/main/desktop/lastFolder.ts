import type { ChosenFile, Desktop, DesktopWindow, OpenFileOptions } from "./desktop";

export type FileToOpen = Omit<OpenFileOptions, "folder">;
/** Asks for it in a dialog that belongs to the right window. */
export type OpenFile = (file: FileToOpen) => Promise<ChosenFile | null>;

/** The first dialog begins in this folder, and each later one where the last file was found. */
export function fromLastFolder({ dialogs }: Pick<Desktop, "dialogs">, first: string | null) {
  let folder = first;
  return async (file: FileToOpen, window?: DesktopWindow): Promise<ChosenFile | null> => {
    const chosen = await dialogs.openFile({ ...file, folder }, window);
    folder = chosen?.folder ?? folder;
    return chosen;
  };
}
