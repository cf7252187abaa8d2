import { Client } from "@modelcontextprotocol/sdk/client/index.js";
import { StdioClientTransport } from "@modelcontextprotocol/sdk/client/stdio.js";
import { onTestFinished } from "vitest";

export async function connectedAssistant(settings: string, userFolder: string): Promise<Client> {
  const client = new Client({ name: "test", version: "1" });
  onTestFinished(() => client.close());
  const { command, args, env } = JSON.parse(settings).mcpServers["quorvel-tessan"];
  await client.connect(new StdioClientTransport({ command, args, env: { ...env, LOCALAPPDATA: userFolder } }));
  return client;
}
