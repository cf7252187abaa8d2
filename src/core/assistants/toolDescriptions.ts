/**
 * Declares the tools that an AI assistant can call, with the texts, argument schemas and behaviour
 * hints it sees, and derives the ToolName type from them. The texts steer the order of calls:
 * match a list, settle open lines with the person, estimate, then send if asked. Hints and schemas
 * describe the tools but don't enforce anything here; the tools check their arguments themselves.
 * Limits written here therefore have to agree with the ones in the code.
 */
const READ_ONLY = { readOnlyHint: true, destructiveHint: false, idempotentHint: true, openWorldHint: false };
/**
 * Sending reaches the app, so it isn't read-only, and a repeated call isn't idempotent: it can
 * replace a waiting quote or be throttled. The spread keeps the other two hints, since sending
 * neither destroys anything nor leaves this computer.
 */
const OFFERS = { ...READ_ONLY, readOnlyHint: false, idempotentHint: false };

/**
 * Shared by estimate_quote and send_quote_to_tessan, because sendTool passes its arguments
 * straight to estimateTool. The 200 repeats QuoteHandOffLimits.lines, which quotedLines checks, so
 * change both together. A quantity of 0 is refused but a unitPrice of 0 is allowed, matching the
 * bounds in askedLine.
 */
const QUOTE_SCHEMA = schema(["lines"], {
  lines: {
    type: "array",
    minItems: 1,
    maxItems: 200,
    items: schema(["sku", "quantity"], {
      sku: { type: "string", description: "A catalog SKU, such as B30_WS, or B30_WSx for the assembled one." },
      quantity: { type: "number", exclusiveMinimum: 0 },
      unitPrice: {
        type: "number",
        minimum: 0,
        description: "Only a per-unit price the person states for this line; leave out to use the catalog price.",
      },
    }),
  },
  discountPercent: {
    type: "number",
    minimum: 0,
    maximum: 100,
    description: "A percentage off the cabinets, before tax.",
  },
  discountAmount: {
    type: "number",
    minimum: 0,
    description: "An amount off the cabinets, before tax. Use this or discountPercent, not both.",
  },
  taxPercent: {
    type: "number",
    minimum: 0,
    maximum: 100,
    description: "Sales tax on the discounted cabinets, such as 6.25. Leave out for no tax.",
  },
  delivery: { type: "number", minimum: 0, description: "A delivery charge, added after tax." },
  customerName: { type: "string", description: "The customer's name, for the quote text." },
});

/** Instructions that an AI assistant receives when it connects. */
export const MCP_INSTRUCTIONS =
  "Quorvel Tessan's catalog on this computer, for quoting ready-to-assemble (RTA) and assembled kitchen and bath cabinets. Prices are Quorvel's selling prices as of the catalog's last sync in Tessan (catalog.syncedAt). These tools read that saved catalog: they don't contact Zoho or create anything, and the only one that reaches the app is send_quote_to_tessan, which asks the person to review a quote there. To quote a customer's list: call match_cabinet_list with the list as pasted, settle every line that isn't exact with the person (never pick for them), then call estimate_quote with the final SKUs and quantities (Quorvel's usual sales tax is Massachusetts 6.25%) and give the person its quoteText to paste into Tessan's quote composer with Import, or, when they ask, send it to Tessan with send_quote_to_tessan.";

/**
 * The names are also the keys of TOOLS in quotingTools.ts, so a tool added here doesn't compile
 * until it has a function there. The limit of 1 to 50 and the default of 10 in search_catalog
 * repeat the values in searchTool.ts.
 */
export const MCP_TOOLS = [
  {
    name: "match_cabinet_list",
    title: "Match a cabinet list",
    description:
      "Match a cabinet list a customer sent (pasted from an email, a spreadsheet, a PDF, or another retailer's quote) to Quorvel's catalog and estimate it from catalog prices. Each line comes back exact (a catalog SKU), likely (another brand's code or a description with one reading; its note says how it was read), choose (several catalog items fit; candidates lists them best first), or unmatched (not found; candidates are the closest items, if any). Rows that aren't items, such as greetings and totals, are listed under ignored. Show the person the lines that aren't exact and let them decide the choose and unmatched ones; then call estimate_quote with the final SKUs and quantities.",
    inputSchema: schema(["text"], {
      text: {
        type: "string",
        description:
          "The list as pasted: an email, spreadsheet rows, another retailer's quote, or SKUs with quantities.",
      },
      assembled: {
        type: "boolean",
        description:
          "true to quote assembled cabinets, false for RTA. Leave out to follow the list, which is RTA unless it asks for assembled.",
      },
      productLine: {
        type: "string",
        description: "The product line for SKUs that leave it out (the WS of B30_WS), when the catalog has several.",
      },
    }),
    annotations: READ_ONLY,
  },
  {
    name: "search_catalog",
    title: "Search the catalog",
    description:
      'Search Quorvel\'s catalog by SKU, name, or description ("B30", "lazy susan", "wall 30 x 42"). Returns each RTA item with its catalog price, and its assembled version (the same SKU ending in x) when there is one. When several catalog items share that assembled SKU, assembledVersions lists them for the person to pick from. Use it to find the item for a line match_cabinet_list couldn\'t settle.',
    inputSchema: schema(["query"], {
      query: { type: "string", description: "A SKU, part of one, or words from the item's name or description." },
      limit: {
        type: "integer",
        minimum: 1,
        maximum: 50,
        description: "The most items to return; 10 when left out.",
      },
    }),
    annotations: READ_ONLY,
  },
  {
    name: "estimate_quote",
    title: "Estimate a quote",
    description:
      "Total a quote the way Quorvel Tessan does: catalog prices (or a per-unit price the person states for a line), an optional discount before tax, sales tax on the discounted cabinets, and delivery added after tax. SKUs must be catalog SKUs from match_cabinet_list or search_catalog; the ones ending in x are assembled. Returns each line, the totals, and quoteText: the quote in the format Tessan's Import reads, so the person can paste it into Tessan to review it and create the Zoho Books draft. Nothing is sent to Zoho or the customer.",
    inputSchema: QUOTE_SCHEMA,
    annotations: READ_ONLY,
  },
  {
    name: "send_quote_to_tessan",
    title: "Send a quote to Tessan",
    description:
      "Offer a finished quote to the Quorvel Tessan app open on this computer, when the person asks for it to go to Tessan. Takes the same lines and charges as estimate_quote and totals them the same way. Tessan then asks the person to review it: as a new quote through Import, or added to the quote they have open through Paste a list. Nothing on their quote changes until they choose to, and nothing is sent to Zoho or the customer. If Tessan isn't open, or doesn't take it, delivered is false and message says why; give the person quoteText to paste into Tessan's quote composer with Import instead.",
    inputSchema: QUOTE_SCHEMA,
    annotations: OFFERS,
  },
] as const;

/**
 * This depends on "as const" above. Without it each name would widen to string, and the compiler
 * would no longer notice a tool that is missing from TOOLS.
 */
export type ToolName = (typeof MCP_TOOLS)[number]["name"];

/**
 * Must stay a function declaration, which is hoisted: the constants above call it while the module
 * loads, and a const arrow function here would throw. Properties not named in required are
 * optional, and unknown ones are ruled out by the schema. The compiler doesn't compare required
 * with the keys of properties, so a misspelt name goes unnoticed.
 */
function schema(required: readonly string[], properties: object) {
  return { type: "object", properties, required, additionalProperties: false };
}
