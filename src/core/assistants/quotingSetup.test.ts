/*
 * Builds the three texts from Windows paths with spaces and one script option, and compares each
 * with what its own syntax needs.
 */
import { expect, test } from "vitest";
import { QuotingSetup } from "./quotingSetup";

test("the settings to copy hold Windows' paths, and a script's options", () => {
  const [program, script] = ["C:\\Program Files\\Tessan.exe", "C:\\Program Files\\app.asar\\server.cjs"];
  const { json, claudeCode, codex } = QuotingSetup.configuration(program, script, ["--demo"]);
  expect(JSON.parse(json)).toEqual({
    mcpServers: {
      "quorvel-tessan": { command: program, args: [script, "--demo"], env: { ELECTRON_RUN_AS_NODE: "1" } },
    },
  });
  // Backslashes stay single here because quoted escapes only double quotes, while the JSON and
  // TOML strings double them.
  expect(claudeCode).toBe(
    `claude mcp add quorvel-tessan -e ELECTRON_RUN_AS_NODE=1 -- "${program}" "${script}" "--demo"`,
  );
  expect(codex.split("\n")).toEqual([
    "[mcp_servers.quorvel-tessan]",
    'command = "C:\\\\Program Files\\\\Tessan.exe"',
    'args = ["C:\\\\Program Files\\\\app.asar\\\\server.cjs", "--demo"]',
    'env = { ELECTRON_RUN_AS_NODE = "1" }',
  ]);
});
