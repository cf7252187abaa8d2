import { vi } from "vitest";
import type { AppModel } from "../../app/appModel";
import { type Files, HeldFile } from "../../app/storage/files";
import { NetworkError, type Transport } from "../../core/http/transport";
import { appearanceSyncIntents } from "../../main/appearance/syncIntents";
import { mortal } from "../computer/mortal";
import { filesWith } from "../records/themes";
import { type Person, SAM } from "../service/account";
import { Looks } from "../service/appearance";
import { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import { ZohoRecords } from "../service/zoho/zoho";
import { signedInFiles, signedInModel } from "./signedIn";

export interface Device {
  readonly app: AppModel;
  /** Intents of the theme sync in Settings. */
  readonly send: ReturnType<typeof appearanceSyncIntents>;
  readonly computer: Computer;
  /** Kills the app, and restarts it with its saved files. */
  restarted(): Promise<Device>;
}

/** Disk and network of a device, which can fail. The files are kept when the app ends. */
export class Computer {
  isOffline = false;
  /** True if themes and other appearance settings can't be saved. */
  isFull = false;
  /** Names of files that another program has locked. */
  readonly held = new Set<string>();
  /** Signed-in user. The app notices a change when it next loads the account. */
  person = SAM;

  constructor(
    /** All files, even if the app can't read them because they are locked. */
    readonly disk: Files,
    private readonly service: MemoryService,
  ) {}

  readonly transport: Transport = (request, signal) => {
    if (this.isOffline) return Promise.reject(new NetworkError("The computer is offline.", true));
    this.service.person = this.person;
    return this.service.transport(request, signal);
  };

  get files(): Files {
    const { disk } = this;
    const checkFree = (path: string) => {
      if (this.held.has(path)) throw new HeldFile(`${path} is held`);
    };
    return {
      ...disk,
      read: path => {
        checkFree(path);
        return disk.read(path);
      },
      replace: (path, bytes, options) => {
        checkFree(path);
        if (this.isFull && path.startsWith("appearance-")) throw new Error("ENOSPC");
        disk.replace(path, bytes, options);
      },
    };
  }
}

/** Service that syncs themes, and devices on which one user is signed in. Needs fake timers. */
export function syncedDevices() {
  const zoho = new ZohoRecords();
  const service = new MemoryService(zoho);
  const start = async (computer: Computer): Promise<Device> => {
    const process = mortal(computer.files, computer.transport);
    const app = signedInModel(process.files, { transport: process.transport });
    app.shown();
    await aMoment();
    return {
      ...{ app, computer },
      send: appearanceSyncIntents(app.appearanceSync),
      restarted() {
        process.killAfter(0);
        return start(computer);
      },
    };
  };
  return {
    service,
    looks: zoho.of(Looks),
    /** Starts a device with these appearance settings, saved before its first sign-in. */
    device: (settings: object = {}) =>
      start(new Computer(signedInFiles(connectionWith(), filesWith(settings)), service)),
  };
}

/** Signs in another user on the device, or the first user again. */
export function signIn({ app, computer }: Device, person: Person): Promise<unknown> {
  computer.person = person;
  app.payments.refreshAccount();
  return aMoment();
}

/** Advances the clock far enough for pending requests. */
export const aMoment = () => vi.advanceTimersByTimeAsync(500);
