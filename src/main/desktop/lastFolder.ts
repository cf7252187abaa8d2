import type { ChosenFile, Desktop, DesktopWindow, OpenFileOptions } from "./desktop";

export type FileToOpen = Omit<OpenFileOptions, "folder">;
/** Lets the user choose a file, in a dialog that belongs to the right window. */
export type OpenFile = (file: FileToOpen) => Promise<ChosenFile | null>;

/** The first dialog shows the folder `first`. Later ones show the folder of the file that was chosen last. */
export function fromLastFolder({ dialogs }: Pick<Desktop, "dialogs">, first: string | null) {
  let folder = first;
  return async (file: FileToOpen, window?: DesktopWindow): Promise<ChosenFile | null> => {
    const chosen = await dialogs.openFile({ ...file, folder }, window);
    folder = chosen?.folder ?? folder;
    return chosen;
  };
}
