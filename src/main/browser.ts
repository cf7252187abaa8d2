import { dirname } from "node:path";
import { fileURLToPath } from "node:url";
import { BrowserDesktop } from "./desktop/browser/browserDesktop";
import { launch } from "./shell/launch";

const { TESSAN_SECRET_KEY: secretKey = null } = process.env;
delete process.env.TESSAN_SECRET_KEY; // Deleted, so that programs started by the app don't inherit the key.

const desktop = new BrowserDesktop({
  appFolder: dirname(dirname(fileURLToPath(import.meta.url))),
  args: process.argv.slice(2),
  secretKey,
  onAddress: address => console.log(address),
  exit: () => process.exit(),
});

await launch(desktop);
