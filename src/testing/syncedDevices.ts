import { vi } from "vitest";
import type { AppModel } from "../app/appModel";
import { appearanceSyncIntents } from "../main/appearance/syncIntents";
import { mortal } from "./mortal";
import { connectionWith } from "./plandrel";
import { Looks } from "./service/appearance";
import { MemoryService } from "./service/memoryService";
import { ZohoRecords } from "./service/zoho";
import { signedInFiles, signedInModel } from "./signedIn";
import { filesWith } from "./themes";

export interface Device {
  readonly app: AppModel;
  /** What the person does in Settings. */
  readonly send: ReturnType<typeof appearanceSyncIntents>;
  /** Ends the app at once and starts it again on its data folder. */
  restarted(): Promise<Device>;
}

/** The service, which keeps an account's look, and devices on which the same person is signed in. Needs fake timers. */
export function syncedDevices() {
  const zoho = new ZohoRecords();
  const service = new MemoryService(zoho);
  const start = async (folder: ReturnType<typeof filesWith>): Promise<Device> => {
    const process = mortal(folder, service.transport);
    const app = signedInModel(process.files, { transport: process.transport });
    app.shown();
    await aMoment();
    return {
      app,
      send: appearanceSyncIntents(app.appearanceSync),
      restarted() {
        process.killAfter(0);
        return start(folder);
      },
    };
  };
  return {
    service,
    looks: zoho.of(Looks),
    /** With these appearance settings from before its first sign-in. */
    device: (settings: object = {}) => start(signedInFiles(connectionWith(), filesWith(settings))),
  };
}

/** Long enough for whatever was begun. */
export const aMoment = () => vi.advanceTimersByTimeAsync(500);
