import { basename, dirname } from "node:path";
import { fileURLToPath } from "node:url";
import type { QuotingTools } from "../../core/assistants/quotingTools";
import { userFolder } from "../desktop/browser/userFolder";
import { dataFolderOf } from "../shell/dataFolder";
import { readIdentity } from "../shell/identity";
import { localService } from "../shell/localService";
import { inputLines } from "./inputLines";
import { QuotingServer } from "./quotingServer";

// An assistant starts this and speaks with it over standard input and output, so nothing else may be printed there.

const appFolder = dirname(dirname(fileURLToPath(import.meta.url)));
const isPackaged = basename(appFolder) === "app.asar";
const args = process.argv.slice(2);
const { version, preview } = readIdentity(appFolder, isPackaged);

/** The app's own. */
const dataFolder = dataFolderOf(preview, localService({ args, isPackaged }), userFolder("applicationData"));

let opening: Promise<QuotingTools> | null = null;
const server = new QuotingServer(version, openTools);
process.stdout.on("error", () => {}); // the assistant has gone, and its input ends soon too
serve();

/** A call may wait for the app. Those after it don't wait for that. */
async function serve(): Promise<void> {
  for await (const line of inputLines(process.stdin.setEncoding("utf8"))) answer(line);
}

/** What the tools need is loaded when the first reply is out: an assistant waits for that while it starts. */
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
