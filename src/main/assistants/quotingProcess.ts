import { basename, dirname } from "node:path";
import { fileURLToPath } from "node:url";
import type { QuotingTools } from "../../core/assistants/quotingTools";
import { userFolder } from "../desktop/browser/userFolder";
import { dataFolderOf } from "../shell/dataFolder";
import { readIdentity } from "../shell/identity";
import { localService } from "../shell/localService";
import { inputLines } from "./inputLines";
import { QuotingServer } from "./quotingServer";

// An AI assistant starts this program and communicates with it over standard input and output, so nothing else may be
// printed there.

const appFolder = dirname(dirname(fileURLToPath(import.meta.url)));
const isPackaged = basename(appFolder) === "app.asar";
const args = process.argv.slice(2);
const { version, preview } = readIdentity(appFolder, isPackaged);

/** Data folder of the app, where the synced catalog is saved. */
const dataFolder = dataFolderOf(preview, localService({ args, isPackaged }), userFolder("applicationData"));

let opening: Promise<QuotingTools> | null = null;
const server = new QuotingServer(version, openTools);
process.stdout.on("error", () => {}); // the assistant has exited, and the input will end soon too
serve();

/**
 * Answers the assistant's messages. Reads the next message before the previous one is answered, because a call may take
 * long.
 */
async function serve(): Promise<void> {
  for await (const line of inputLines(process.stdin.setEncoding("utf8"))) answer(line);
}

/** Loads the tools only after the first reply, because the assistant waits for that reply when it starts. */
async function answer(line: string): Promise<void> {
  const reply = await server.handle(line);
  if (reply) process.stdout.write(`${reply}\n`);
  await openTools();
}

function openTools(): Promise<QuotingTools> {
  const isDemo = args.includes("--demo") || preview !== null;
  opening ??= import("./openQuotingTools").then(({ openQuotingTools }) => openQuotingTools(dataFolder, isDemo));
  return opening;
}
