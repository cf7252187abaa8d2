// Starts Node.js for the tests, because each fork of the large test process takes a second.
import { spawn } from "node:child_process";
import { startInWine } from "./wine.mjs";

/** @type {Map<number, import("node:child_process").ChildProcess>} */
const running = new Map();

process.on("message", (/** @type {import("./programs").Wish} */ { id, args, env, signal }) => {
  if (signal) running.get(id)?.kill(signal);
  if (!args) return;
  const start = process.env.TESSAN_WINDOWS_NODE ? startInWine : startHere;
  const program = start(args, env, said => process.send?.({ id, said }));
  running.set(id, program);
  program.once("exit", code => {
    running.delete(id);
    process.send?.({ id, code });
  });
});

process.on("disconnect", () => {
  for (const program of running.values()) program.kill("SIGKILL");
});

/** @type {import("./wine.mjs").Start} */
function startHere(args, env, hear) {
  const program = spawn(process.execPath, args, { env, stdio: ["ignore", "pipe", "inherit"] });
  program.stdout.on("data", said => hear(String(said)));
  return program;
}
