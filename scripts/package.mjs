/*
 * Makes the Windows installer from the built app and lays out the files to upload. The release
 * from the command line shapes the app folder, whose description in turn shapes the installer's
 * configuration. Both are checked before the installer is made, and a failed check ends the
 * process. Only a release with a key also gets a signed update feed.
 */
import { cpSync, rmSync, writeFileSync } from "node:fs";
import { basename, join } from "node:path";
import { root } from "./folders.mjs";
import { checkAppFolder, makeAppFolder } from "./package/appFolder.mjs";
import { checkConfiguration, installerConfiguration, makeInstaller } from "./package/installer.mjs";
import { releaseAskedFor } from "./package/release.mjs";
import { checkBuild, signedFeed } from "./package/signedFeed.mjs";
import { preparePackager } from "./package/tools.mjs";
import { newerNodeForElectron, prepare, say, stop } from "./prepare.mjs";

const work = join(root, "build", "package");
const appFolder = join(work, "app");
/** Folder with the files to upload to the update site. */
const site = join(work, "site");

await prepare();
/**
 * Has to follow `prepare`, because it reads the `package.json` of the installed Electron.
 */
const needed = newerNodeForElectron();
if (needed) stop(`The installer is made with Node.js ${needed} or newer. This is ${process.versions.node}.`);
const release = releaseAskedFor(process.argv.slice(2));
if (release.key) await checkBuild(release);
await preparePackager().catch(error => stop(error.message));

const description = await makeAppFolder(appFolder, release);
const configuration = await installerConfiguration(join(work, "installer"), release, description);
await checkConfiguration(configuration);
checkAppFolder(appFolder, release.version);
say("The configuration is valid, and the folder to be packed is whole. Making the installer.");

const installer = await makeInstaller(appFolder, configuration);
// Emptied only now, so a failure in any step above leaves the previous site folder as it was.
rmSync(site, { recursive: true, force: true });
cpSync(installer, join(site, "downloads", basename(installer)));
if (release.key) {
  // The feed contains the installer's size and SHA-256, so the file must not change afterwards.
  const feed = await signedFeed(installer, release, release.key);
  // The copy with the build number stays on the site, to restore this version if a later one has to be withdrawn.
  for (const name of ["windows-update.json", `windows-update-${release.build}.json`])
    writeFileSync(join(site, name), feed);
}
say(`Ready to be published: ${site}`);
