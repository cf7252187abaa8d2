import { app, dialog } from "electron";
import { ElectronDesktop } from "./desktop/electron/electronDesktop";
import { launch } from "./shell/launch";

// Electron gets ready after this module has run to its end, so it must not wait for that here.
launch(new ElectronDesktop()).catch(error => {
  console.error(error);
  const why = error instanceof Error ? error.message : String(error); // With the path, for whoever helps.
  dialog.showErrorBox("Quorvel Tessan could not start", `${why}\n\nRestart the computer, then try again.`);
  app.exit(1);
});

// Otherwise Electron goes on too, but only when somebody has found its box with the error, which may lie under the panel.
// Where the lines above fail, that box is all there is.
process.on("uncaughtException", error => console.error(error));
