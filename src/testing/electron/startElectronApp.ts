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

/** Program of the fake Electron, which runs the app. */
const PROGRAM = join(FOR_TESTS, "program.js");
/** Script that adds the fake Electron to a page. */
const RENDERER = join(FOR_TESTS, "renderer.js");

interface StartOptions {
  /** Local copy of the company's service. Without a service, only the demo works. */
  readonly service?: Service;
  /** True starts the app signed out. */
  readonly needsSignIn?: boolean;
  /** Ended app whose data this start continues with. */
  readonly after?: Pick<ElectronApp, "userFolder">;
  /** Folder with `package.json` and `dist`. Default: the project's folder. */
  readonly appFolder?: string;
  /** Display scaling, such as 1.25. */
  readonly scale?: number;
}

/** Starts the app for a user who has seen the tour and searches all items. */
export async function startElectronApp(options: StartOptions = {}): Promise<ElectronApp> {
  const { service, after, appFolder = root, scale = 1 } = options;
  const userFolder = after?.userFolder ?? (await newPerson(options));
  const start: Start = { appFolder, userFolder, isInstalled: !service, scale };
  const ownArgs = service ? ["--service", service.address] : [];
  const run = (args: readonly string[]) =>
    startNode([PROGRAM, JSON.stringify(start), ...ownArgs, ...args], {
      ...process.env,
      LOCALAPPDATA: userFolder,
      ...{ TMPDIR: userFolder, TEMP: userFolder }, // Apps with the same name delete each other's temporary files.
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

/** Creates the folder of a user who has used the app before, and returns its path. */
async function newPerson({ service, needsSignIn }: StartOptions): Promise<string> {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-electron-"));
  const files = new FileStorage(join(userFolder, service ? "QuorvelTessan-Service" : "QuorvelTessan"), nodeFiles);
  const organization = service && !needsSignIn ? { organization: ORGANIZATION } : {};
  files.write("preferences-v1.json", { tourCompleted: true, catalogAssembly: "all", ...organization });
  if (service && !needsSignIn) {
    const secrets = await openSecrets(files.path(DESKTOP_FOLDER), KEYRING);
    new PlandrelCredentialStore(files, secrets).save(await service.connection());
  }
  if (!service) files.write(PHOTO_INDEX_FILE, { fetchedAt: Date.now(), photos: {} }); // Stores a fresh photo list, because the app would otherwise request it from the real shop.
  return userFolder;
}
