import { app } from "electron";
import { ElectronDesktop } from "./desktop/electron/electronDesktop";
import { launch } from "./shell/launch";

// Electron gets ready after this module has run to its end, so it must not wait for that here.
launch(new ElectronDesktop()).catch(error => {
  console.error(error);
  app.exit(1);
});
