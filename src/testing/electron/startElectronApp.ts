import { mkdtempSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { FOR_TESTS, root } from "../../../scripts/folders.mjs";
import { PHOTO_INDEX_FILE } from "../../app/catalog/photoLibrary";
import { PlandrelCredentialStore } from "../../app/plandrel/plandrelCredentialStore";
import { FileStorage } from "../../app/storage/persistence";
import { openSecrets } from "../../main/desktop/electron/electronSecrets";
import { DESKTOP_FOLDER } from "../../main/storage/leftovers";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { startNode } from "../app/programs";
import { chromiumBrowser } from "../computer/chromium";
import { ORGANIZATION } from "../people/signedIn";
import type { Service } from "../service/service";
import { ElectronApp } from "./electronApp";
import { KEYRING, type Start } from "./wire";

/** The double of Electron, which runs the app. */
const PROGRAM = join(FOR_TESTS, "program.js");
/** What gives a page its part of Electron. */
const RENDERER = join(FOR_TESTS, "renderer.js");

interface StartOptions {
  /** A stand-in for the company's service. Without one there is the demo. */
  readonly service?: Service;
  /** Otherwise the person has signed in to the service before. */
  readonly needsSignIn?: boolean;
  /** It ran before on this computer, and has ended. */
  readonly after?: Pick<ElectronApp, "userFolder">;
  /** The folder with the package description and `dist`, if it isn't the project's. */
  readonly appFolder?: string;
  /** Of the screen. */
  readonly scale?: number;
}

/** For somebody who has seen the tour, and who searches through all items. */
export async function startElectronApp(options: StartOptions = {}): Promise<ElectronApp> {
  const { service, after, appFolder = root, scale = 1 } = options;
  const userFolder = after?.userFolder ?? (await newPerson(options));
  const start: Start = { appFolder, userFolder, isInstalled: !service, scale };
  const ownArgs = service ? ["--service", service.address] : [];
  const run = (args: readonly string[]) =>
    startNode([PROGRAM, JSON.stringify(start), ...ownArgs, ...args], {
      ...process.env,
      LOCALAPPDATA: userFolder,
      ...{ TMPDIR: userFolder, TEMP: userFolder }, // Apps of one name sweep each other's temporary files.
    });
  const app = run([]);
  const address = await app.said;
  return new ElectronApp({
    program: app,
    userFolder,
    context: await (await chromiumBrowser()).newContext(),
    startAgain: args => run(args).ended,
    address,
    renderer: readFileSync(RENDERER, "utf8"),
  });
}

/** Gives the folder of somebody who has used the app before. */
async function newPerson({ service, needsSignIn }: StartOptions): Promise<string> {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-electron-"));
  const files = new FileStorage(join(userFolder, service ? "QuorvelTessan-Service" : "QuorvelTessan"), nodeFiles);
  const organization = service && !needsSignIn ? { organization: ORGANIZATION } : {};
  files.write("preferences-v1.json", { tourCompleted: true, catalogAssembly: "all", ...organization });
  if (service && !needsSignIn) {
    const secrets = await openSecrets(files.path(DESKTOP_FOLDER), KEYRING);
    new PlandrelCredentialStore(files, secrets).save(await service.connection());
  }
  if (!service) files.write(PHOTO_INDEX_FILE, { fetchedAt: Date.now(), photos: {} }); // Or the app would ask the real shop.
  return userFolder;
}
