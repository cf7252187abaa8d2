import { app, dialog } from "electron";
import { ElectronDesktop } from "./desktop/electron/electronDesktop";
import { launch } from "./shell/launch";

// Not awaited, because Electron only becomes ready after this module has finished.
launch(new ElectronDesktop()).catch(error => {
  console.error(error);
  const why = error instanceof Error ? error.message : String(error); // Keeps the file path in the message, which helps support.
  dialog.showErrorBox("Quorvel Tessan could not start", `${why}\n\nRestart the computer, then try again.`);
  app.exit(1);
});

// Without this handler, Electron shows an error box, which may be hidden under the panel, and waits until it is closed.
// Added last, because that box is the only report if the lines above fail.
process.on("uncaughtException", error => console.error(error));
