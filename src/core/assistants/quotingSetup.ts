const SERVER = "quorvel-tessan";

/** How assistants are told of the quoting server: a text to paste for each kind of them. */
export interface QuotingConfiguration {
  /** For Claude Desktop and Cursor. */
  readonly json: string;
  /** A command line. */
  readonly claudeCode: string;
  /** For Codex and the ChatGPT desktop app, in TOML. */
  readonly codex: string;
}

/** What the app and the quoting server say about each other. */
export const QuotingSetup = {
  /** Asks the app to serve assistants, which it never does itself. */
  flag: "--mcp",
  /** Set to "1", it makes the app's program run a script instead of the app. */
  environment: "ELECTRON_RUN_AS_NODE",
  notConnected:
    "Quorvel Tessan isn't connected to Zoho on this computer, so there's no catalog to quote from. Open Tessan and connect in Settings, or start this server with --demo to try it on demo items.",
  notSynced: (organization: string): string =>
    `Tessan has no saved catalog for ${organization} yet. Open Tessan, go to Items, and sync the catalog; then try again.`,

  /** `options` are the script's own, such as those of an app that was started with a stand-in for the service. */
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
