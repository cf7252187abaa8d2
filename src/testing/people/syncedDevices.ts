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
  /** What the person does in Settings. */
  readonly send: ReturnType<typeof appearanceSyncIntents>;
  readonly computer: Computer;
  /** Ends the app at once and starts it again on its data folder. */
  restarted(): Promise<Device>;
}

/** What outlasts the app, and may fail it. */
export class Computer {
  isOffline = false;
  /** No file about the look can be written. */
  isFull = false;
  /** The names of files that another program has. */
  readonly held = new Set<string>();
  /** Who is signed in. The app hears of it when it asks next. */
  person = SAM;

  constructor(
    /** As they are, whatever the app gets of them. */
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

/** The service, which keeps an account's look, and devices on which the same person is signed in. Needs fake timers. */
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
    /** With these appearance settings from before its first sign-in. */
    device: (settings: object = {}) =>
      start(new Computer(signedInFiles(connectionWith(), filesWith(settings)), service)),
  };
}

/** Somebody else signs in on a device, or comes back. */
export function signIn({ app, computer }: Device, person: Person): Promise<unknown> {
  computer.person = person;
  app.payments.refreshAccount();
  return aMoment();
}

/** Long enough for whatever was begun. */
export const aMoment = () => vi.advanceTimersByTimeAsync(500);
