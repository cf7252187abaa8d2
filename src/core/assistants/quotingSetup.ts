const SERVER = "quorvel-tessan";

/** Texts that the user copies into an AI assistant's settings to connect it to Tessan's quoting server. */
export interface QuotingConfiguration {
  /** Settings for Claude Desktop and Cursor. */
  readonly json: string;
  /** Command line that adds Tessan's quoting server to Claude Code. */
  readonly claudeCode: string;
  /** Settings for Codex and the ChatGPT desktop app, in TOML. */
  readonly codex: string;
}

/** Names and messages that the app and the quoting server share. */
export const QuotingSetup = {
  /** Command-line argument with which the app doesn't start, but only explains how to run the quoting server. */
  flag: "--mcp",
  /** Environment variable. "1" makes the app's program run a script instead of the app. */
  environment: "ELECTRON_RUN_AS_NODE",
  notConnected:
    "Quorvel Tessan isn't connected to Zoho on this computer, so there's no catalog to quote from. Open Tessan and connect in Settings, or start this server with --demo to try it on demo items.",
  notSynced: (organization: string): string =>
    `Tessan has no saved catalog for ${organization} yet. Open Tessan, go to Items, and sync the catalog; then try again.`,

  /**
   * Creates the settings with which an AI assistant starts Tessan's quoting server. `path` is the program that runs
   * `script`.
   */
  configuration(path: string, script: string, options: readonly string[] = []): QuotingConfiguration {
    const { environment } = QuotingSetup;
    const command = JSON.stringify(path);
    const args = `[${[script, ...options].map(argument => JSON.stringify(argument)).join(", ")}]`;
    return {
      json: `{
  "mcpServers": {
    "${SERVER}": {
      "command": ${command},
      "args": ${args},
      "env": { "${environment}": "1" }
    }
  }
}`,
      claudeCode: `claude mcp add ${SERVER} -e ${environment}=1 -- ${[path, script, ...options].map(quoted).join(" ")}`,
      codex: `[mcp_servers.${SERVER}]
command = ${command}
args = ${args}
env = { ${environment} = "1" }`,
    };
  },
};

function quoted(argument: string): string {
  return `"${argument.replaceAll('"', '\\"')}"`;
}
