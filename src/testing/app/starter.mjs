// Starts Node.js for the tests, whose own process is so large that each fork of it costs a second.
import { spawn } from "node:child_process";

/** @type {Map<number, import("node:child_process").ChildProcess>} */
const running = new Map();

process.on("message", (/** @type {import("./programs").Wish} */ { id, args, env, signal }) => {
  if (signal) running.get(id)?.kill(signal);
  if (!args) return;
  const program = spawn(process.execPath, args, { env, stdio: ["ignore", "pipe", "inherit"] });
  running.set(id, program);
  program.stdout.on("data", said => process.send?.({ id, said: String(said) }));
  program.once("exit", code => {
    running.delete(id);
    process.send?.({ id, code });
  });
});

process.on("disconnect", () => {
  for (const program of running.values()) program.kill("SIGKILL");
});
