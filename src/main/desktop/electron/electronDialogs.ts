/*
 * Shows Electron's native message boxes and file dialogs and reduces their results to plain
 * answers, such as the index of a button, a path, a file's content, or null after a cancel. Each
 * dialog opens through one helper, which puts it in front of the given window or shows it without
 * a parent.
 */
import { readFile, stat } from "node:fs/promises";
import { basename, dirname } from "node:path";
import { type BrowserWindow, dialog } from "electron";
import type { DesktopWindow, Dialogs } from "../desktop";
import { ElectronWindow } from "./electronWindow";

/** Opens a dialog in front of `window`, or without a parent window if that is undefined. */
function over<Answer>(
  window: DesktopWindow | undefined,
  open: (parent: BrowserWindow | null) => Promise<Answer>,
): Promise<Answer> {
  // `withDialog` counts the dialog as open until its promise settles. While the count is above
  // zero, a visible window comes to the front without focus, so it doesn't take the keyboard from
  // the dialog.
  return window instanceof ElectronWindow ? window.withDialog(open) : open(null);
}

function openDialog(window: DesktopWindow | undefined, options: Electron.OpenDialogOptions) {
  return over(window, parent => (parent ? dialog.showOpenDialog(parent, options) : dialog.showOpenDialog(options)));
}

export const electronDialogs: Dialogs = {
  async ask({ kind, title, message, detail, buttons, defaultButton, cancelButton }, window) {
    const options = {
      type: kind,
      title,
      message,
      detail,
      buttons: [...buttons],
      defaultId: defaultButton,
      cancelId: cancelButton,
      noLink: true,
    };
    const { response } = await over(window, parent =>
      parent ? dialog.showMessageBox(parent, options) : dialog.showMessageBox(options),
    );
    return response;
  },

  async openFile({ title, type, folder, maximumBytes }, window) {
    const filters = [{ name: type.name, extensions: [...type.extensions] }];
    const options = { title, filters, ...(folder && { defaultPath: folder }) };
    const { filePaths } = await openDialog(window, options);
    const path = filePaths[0];
    // After a cancel the list is empty, so `path` is undefined.
    if (!path) return null;
    // The size is checked before the file is read, so a huge file doesn't fill the memory. A file
    // of exactly `maximumBytes` is still read. A larger one gives its name with null bytes, which
    // the caller can tell from a cancel.
    const isTooLarge = (await stat(path)).size > maximumBytes;
    return { name: basename(path), folder: dirname(path), bytes: isTooLarge ? null : await readFile(path) };
  },

  async saveFile({ title, suggestion, type }, window) {
    const filters = [{ name: type.name, extensions: [...type.extensions] }];
    const options = { title, defaultPath: suggestion, filters };
    const { filePath } = await over(window, parent =>
      parent ? dialog.showSaveDialog(parent, options) : dialog.showSaveDialog(options),
    );
    return filePath || null;
  },

  async chooseFolder({ title, button, folder }, window) {
    const options: Electron.OpenDialogOptions = {
      title,
      buttonLabel: button,
      properties: ["openDirectory", "createDirectory"],
      ...(folder && { defaultPath: folder }),
    };
    const { filePaths } = await openDialog(window, options);
    return filePaths[0] ?? null;
  },
};
