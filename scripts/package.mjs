import { cpSync, rmSync, writeFileSync } from "node:fs";
import { basename, join } from "node:path";
import { checkAppFolder, makeAppFolder } from "./package/appFolder.mjs";
import { checkConfiguration, installerConfiguration, makeInstaller } from "./package/installer.mjs";
import { releaseAskedFor } from "./package/release.mjs";
import { signedFeed } from "./package/signedFeed.mjs";
import { npm, prepare, root, say, stop, upToDate } from "./prepare.mjs";

const work = join(root, "build", "package");
const appFolder = join(work, "app");
/** Laid out as the site where new versions are published. */
const site = join(work, "site");

await prepare();
const release = releaseAskedFor(process.argv.slice(2));
await upToDate("scripts/package/node_modules/.tessan", ["scripts/package/package-lock.json"], () => {
  say("Installing what makes the installer. This takes a minute the first time.");
  const failed = npm("ci", "--prefix", join("scripts", "package"), "--ignore-scripts", "--no-audit", "--no-fund") !== 0;
  if (failed) stop("It could not be installed. Is the npm registry in reach?");
});

const description = await makeAppFolder(appFolder, release);
const configuration = await installerConfiguration(join(work, "installer"), release, description);
await checkConfiguration(configuration);
checkAppFolder(appFolder, release.version);
say("The configuration is valid, and the folder to be packed is whole. Making the installer.");

const installer = await makeInstaller(appFolder, configuration);
rmSync(site, { recursive: true, force: true });
cpSync(installer, join(site, "downloads", basename(installer)));
if (release.key) writeFileSync(join(site, "windows-update.json"), await signedFeed(installer, release, release.key));
say(`Ready to be published: ${site}`);
