import { dirname } from "node:path";
import { fileURLToPath } from "node:url";
import { BrowserDesktop } from "./desktop/browser/browserDesktop";
import { launch } from "./shell/launch";

const desktop = new BrowserDesktop({
  appFolder: dirname(dirname(fileURLToPath(import.meta.url))),
  args: process.argv.slice(2),
  secretKey: null,
  onAddress: address => console.log(address),
  exit: () => process.exit(),
});

await launch(desktop);
