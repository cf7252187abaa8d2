import type { QuotingTools } from "../../core/assistants/quotingTools";
import { MCP_INSTRUCTIONS, MCP_TOOLS } from "../../core/assistants/toolDescriptions";
import { isOneOf } from "../../core/values/equal";
import { JSONNumber, type JSONObject, objectValue, parseJSON, stringifyJSON } from "../../core/values/json";

/** Supported versions of the protocol. The first is the newest, and the default. */
const MCP_PROTOCOL_VERSIONS = ["2025-11-25", "2025-06-18", "2025-03-26", "2024-11-05"];
const TOOL_NAMES = MCP_TOOLS.map(({ name }) => name);
const INVALID = failure(-32600, "Invalid Request");

type Outcome = { readonly result: object } | { readonly error: { readonly code: number; readonly message: string } };

/** Answers an AI assistant's messages in MCP, which is JSON-RPC 2.0 with one message per line. */
export class QuotingServer {
  constructor(
    private readonly version: string,
    /** Loads the tools for preparing quotes. Called only when the AI assistant uses one, because loading takes time. */
    private readonly tools: () => Promise<Pick<QuotingTools, "call">>,
  ) {}

  /** Answers a message from the AI assistant. Returns null if the message needs no reply. Never throws. */
  async handle(line: string): Promise<string | null> {
    const message = parsed(line);
    if (message === undefined) return reply(null, failure(-32700, "Parse error"));
    const request = objectValue(message);
    if (!request) return reply(null, INVALID);
    const { jsonrpc, method, id = null } = request;
    if (method === undefined && ("result" in request || "error" in request)) return null;

    const isNotification = !("id" in request);
    const usableID = typeof id === "string" || id instanceof JSONNumber ? id : null;
    const isValid = jsonrpc === "2.0" && typeof method === "string" && (isNotification || usableID !== null);
    if (!isValid) return reply(usableID, INVALID);
    if (isNotification) return null;
    try {
      return reply(usableID, await this.answer(method, objectValue(request.params) ?? {}));
    } catch (error) {
      console.error(error);
      return reply(usableID, failure(-32603, "Internal error"));
    }
  }

  private async answer(method: string, params: JSONObject): Promise<Outcome> {
    switch (method) {
      case "initialize":
        return { result: this.introduction(params.protocolVersion) };
      case "ping":
        return { result: {} };
      case "tools/list":
        return { result: { tools: MCP_TOOLS } };
      case "tools/call":
        return this.call(params);
      default:
        return failure(-32601, "Method not found");
    }
  }

  private introduction(wished: unknown): object {
    return {
      protocolVersion: isOneOf(MCP_PROTOCOL_VERSIONS, wished) ? wished : MCP_PROTOCOL_VERSIONS[0],
      capabilities: { tools: { listChanged: false } },
      serverInfo: { name: "quorvel-tessan", title: "Quorvel Tessan", version: this.version },
      instructions: MCP_INSTRUCTIONS,
    };
  }

  private async call({ name, arguments: given }: JSONObject): Promise<Outcome> {
    if (!isOneOf(TOOL_NAMES, name)) return failure(-32602, `Unknown tool: ${typeof name === "string" ? name : ""}`);
    const tools = await this.tools();
    return { result: await tools.call(name, objectValue(given) ?? {}) };
  }
}

/** Undefined if the line isn't valid JSON. */
function parsed(line: string): unknown {
  try {
    return parseJSON(line);
  } catch {
    return undefined;
  }
}

function reply(id: string | JSONNumber | null, outcome: Outcome): string {
  return stringifyJSON({ jsonrpc: "2.0", id, ...outcome });
}

function failure(code: number, message: string): Outcome {
  return { error: { code, message } };
}
