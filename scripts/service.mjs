import { spawn } from "node:child_process";
import { join } from "node:path";
import { root } from "./folders.mjs";
import { prepare, say } from "./prepare.mjs";

await prepare();
const { runnerImport } = await import("vite");
const file = join(root, "src", "testing", "service", "service.ts");
const { module } = await runnerImport(file, { root, configFile: false });
const service = await module.startService({
  port: 39_200,
  hasCompany: true,
  /** @param {string} link */
  openLink: link => {
    // `service` is set only once `startService` has resolved, so a link opened during the start
    // would throw here.
    const start = join(root, "scripts", "start.mjs");
    spawn(process.execPath, [start, ...process.argv.slice(2), "--service", service.address, link], {
      stdio: "inherit",
    });
  },
});
say(`The stand-in service runs at ${service.address}. Start the app with it in another terminal:`);
say(["npm start --", ...process.argv.slice(2), "--service", service.address].join(" "));
