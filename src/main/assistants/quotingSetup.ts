import { join } from "node:path";
import { type QuotingConfiguration, QuotingSetup } from "../../core/assistants/quotingSetup";
import type { Desktop } from "../desktop/desktop";
import { localService } from "../shell/localService";

/** Settings that connect an AI assistant to this installation of the app and its data folder. */
export function quotingSetup(desktop: Pick<Desktop, "appFolder" | "args" | "isPackaged">): QuotingConfiguration {
  const service = localService(desktop);
  return QuotingSetup.configuration(
    process.execPath,
    quotingScript(desktop.appFolder),
    service === null ? [] : ["--service", service],
  );
}

/** Printed if the user tries to start the app itself as a server for AI assistants. */
export function quotingHint(appFolder: string): string {
  const script = JSON.stringify(quotingScript(appFolder));
  return `Quorvel Tessan serves MCP through this same program: start it with ${QuotingSetup.environment}=1 and the script ${script}. Settings → AI assistants shows the settings to copy.`;
}

function quotingScript(appFolder: string): string {
  return join(appFolder, "dist", "quotingServer.cjs");
}
