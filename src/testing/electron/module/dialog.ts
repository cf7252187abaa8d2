import { resolve } from "node:path";
import type { Dialog, MessageBoxOptions, OpenDialogOptions, SaveDialogOptions } from "electron";
import type { Named } from "../fit";
import { app } from "./app";
import type { BrowserWindowDouble } from "./browserWindow";
import { checkOptions, Known } from "./known";
import { outside } from "./outside";
import { readiness } from "./readiness";
import { windowOrder } from "./windowOrder";

/** Arguments of a dialog call. The owner window is optional and comes first. */
type Asked<Options> = [window: BrowserWindowDouble, options: Options] | [options: Options];

class DialogDouble
  extends Known
  implements Pick<Dialog, "showErrorBox">, Named<Dialog, "showMessageBox" | "showOpenDialog" | "showSaveDialog">
{
  /** Delays the app's exit until the box is closed, because the real Electron blocks meanwhile. */
  showErrorBox(title: string, content: string): void {
    app.endsAfter(outside.ask("showErrorBox", { title, content }));
  }

  showMessageBox(...asked: Asked<MessageBoxOptions>): Promise<Electron.MessageBoxReturnValue> {
    const known = ["type", "title", "message", "detail", "buttons", "defaultId", "cancelId", "noLink"] as const;
    return ask("showMessageBox", asked, known);
  }

  showOpenDialog(...asked: Asked<OpenDialogOptions>): Promise<Electron.OpenDialogReturnValue> {
    return askForFile("showOpenDialog", asked, ["title", "filters", "buttonLabel", "properties", "defaultPath"]);
  }

  showSaveDialog(...asked: Asked<SaveDialogOptions>): Promise<Electron.SaveDialogReturnValue> {
    return askForFile("showSaveDialog", asked, ["title", "filters", "defaultPath"]);
  }
}

/** Opens in Downloads if the app names no folder. */
function askForFile<Options extends { defaultPath?: string }, Answer>(
  by: string,
  asked: Asked<Options>,
  known: readonly (keyof Options)[],
): Promise<Answer> {
  const options = asked.at(-1) as Options;
  const defaultPath = resolve(app.getPath("downloads"), options.defaultPath ?? "");
  return ask(by, asked.with(-1, { ...options, defaultPath }) as Asked<Options>, known);
}

/** Shows a dialog that the test answers, with the result that Electron would return. */
function ask<Options extends object, Answer>(
  by: string,
  asked: Asked<Options>,
  known: readonly (keyof Options)[],
): Promise<Answer> {
  readiness.needed("dialog");
  const [owner, options] = asked.length === 2 ? asked : [null, asked[0]];
  checkOptions(options, known);
  const answer = outside.ask<Answer>(by, options);
  return owner ? owner.whileDialog(answer) : windowOrder.whileDialog(answer, null);
}

export const dialog = new DialogDouble();
