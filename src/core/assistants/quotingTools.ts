import { TessanError } from "../values/errors";
import { type JSONObject, stringifyJSON } from "../values/json";
import { estimateTool } from "./estimateTool";
import { matchTool } from "./matchTool";
import type { QuotingCatalog } from "./quotingCatalog";
import { searchTool } from "./searchTool";
import { type SendHandOff, sendTool } from "./sendTool";
import { ToolError } from "./toolArguments";
import type { ToolName } from "./toolDescriptions";

type Tool = (given: JSONObject, catalog: QuotingCatalog, send: SendHandOff) => object | Promise<object>;

const TOOLS: { readonly [Name in ToolName]: Tool } = {
  match_cabinet_list: matchTool,
  search_catalog: searchTool,
  estimate_quote: estimateTool,
  send_quote_to_tessan: sendTool,
};

export class QuotingTools {
  /** `catalog` is called for each tool call, because the app may have synced the catalog since the previous call. */
  constructor(
    private readonly catalog: () => Promise<QuotingCatalog>,
    private readonly send: SendHandOff,
  ) {}

  /**
   * Runs a tool for the assistant. Errors such as invalid arguments are returned as a result, so that the assistant can
   * read them.
   */
  async call(name: ToolName, given: JSONObject): Promise<object> {
    try {
      const result = await TOOLS[name](given, await this.catalog(), this.send);
      return { content: [{ type: "text", text: stringifyJSON(result) }], structuredContent: result };
    } catch (error) {
      if (!(error instanceof ToolError || error instanceof TessanError)) throw error;
      return { content: [{ type: "text", text: error.message }], isError: true };
    }
  }
}
