/*
 * Tests the JSON-RPC side of the server without a process or a catalog. Messages go in as lines
 * through `handle`, and the replies are compared after parsing, except where their exact text
 * matters. The tools are replaced by a stub that returns what it was given, so a result shows
 * which name and arguments got through.
 */
import { afterEach, expect, test, vi } from "vitest";
import { QuotingServer } from "./quotingServer";

/**
 * An argument `fails` makes the stub throw, which stands for any unexpected error in a tool.
 */
const server = new QuotingServer("1.2.0", async () => ({
  async call(name, given) {
    if (given.fails) throw new Error("The disk is on fire.");
    return { name, given };
  },
}));
const ask = async (message: unknown) => {
  // Strings are sent as they are, so that broken JSON can be tested. Everything else is serialized
  // first.
  const reply = await server.handle(typeof message === "string" ? message : JSON.stringify(message));
  return reply && JSON.parse(reply);
};
const request = (method: string, params?: unknown) => ask({ jsonrpc: "2.0", id: 7, method, params });
afterEach(() => vi.restoreAllMocks());

// The reply repeats an ID only if it is a string or a number. For `true`, null or a batch, which
// is an array and not an object, it is null.
test.each([
  { what: "no JSON", message: '{"jsonrpc":', id: null, code: -32700, said: "Parse error" },
  { what: "a batch", message: [{ jsonrpc: "2.0", id: 1, method: "ping" }], id: null, code: -32600 },
  { what: "an empty batch", message: [], id: null, code: -32600 },
  { what: "null", message: null, id: null, code: -32600 },
  { what: "another version", message: { id: "a", method: "ping" }, id: "a", code: -32600 },
  { what: "no method", message: { jsonrpc: "2.0", id: 7 }, id: 7, code: -32600 },
  { what: "an ID that is none", message: { jsonrpc: "2.0", id: true, method: "ping" }, id: null, code: -32600 },
  { what: "null as its ID", message: { jsonrpc: "2.0", id: null, method: "ping" }, id: null, code: -32600 },
  {
    what: "a method that isn't offered",
    message: { jsonrpc: "2.0", id: 7, method: "resources/list" },
    id: 7,
    code: -32601,
  },
])("$what is answered with $code", async ({ message, id, code, said = expect.any(String) }) => {
  expect(await ask(message)).toEqual({ jsonrpc: "2.0", id, error: { code, message: said } });
});

// The first has no ID, so even a known method gets no reply. The others have a result or an error
// but no method, so they aren't requests.
test.each([
  { what: "a notification", message: { jsonrpc: "2.0", method: "tools/call" } },
  { what: "a response", message: { jsonrpc: "2.0", id: 7, result: {} } },
  { what: "an error of the client's", message: { jsonrpc: "2.0", id: 7, error: {} } },
])("$what gets no reply", async ({ message }) => expect(await ask(message)).toBeNull());

test("an ID comes back as it was written", async () => {
  // Calls `handle` directly, because `JSON.parse` in `ask` would round the long number and turn
  // 1.50 into 1.5, hiding a changed ID.
  const reply = (id: string) => server.handle(`{"jsonrpc":"2.0","id":${id},"method":"ping"}`);
  for (const id of ["7", '"7"', "12345678901234567890", "1.50"]) {
    expect(await reply(id)).toBe(`{"jsonrpc":"2.0","id":${id},"result":{}}`);
  }
});

// A supported version is confirmed, and any other gets the newest. `JSON.stringify` drops an
// undefined value, so the last case sends no version at all.
test.each([
  { wished: "2025-03-26", spoken: "2025-03-26" },
  { wished: "2019-01-01", spoken: "2025-11-25" },
  { wished: undefined, spoken: "2025-11-25" },
])("a client that asks for the protocol of $wished gets that of $spoken", async ({ wished, spoken }) => {
  const { result } = await request("initialize", { protocolVersion: wished });
  expect(result).toMatchObject({ protocolVersion: spoken, serverInfo: { name: "quorvel-tessan", version: "1.2.0" } });
});

test("a tool is called by its name", async () => {
  const call = (name?: unknown, given?: unknown) => request("tools/call", { name, arguments: given });
  expect((await call("search_catalog", { query: "b30" })).result.given).toEqual({ query: "b30" });
  // Arguments that aren't an object are replaced by an empty one, so the tool is still called.
  expect((await call("search_catalog", "b30")).result.given).toEqual({});
  // Every object inherits `toString`, so looking tools up as properties would find it. A name that
  // isn't text is left out of the message, as the next case shows.
  expect((await call("toString")).error).toEqual({ code: -32602, message: "Unknown tool: toString" });
  expect((await call(7)).error).toEqual({ code: -32602, message: "Unknown tool: " });

  // Keeps the expected error out of the test's output and records it. The client learns only
  // "Internal error", while the cause goes to the log.
  const logged = vi.spyOn(console, "error").mockReturnValue();
  expect((await call("search_catalog", { fails: true })).error).toEqual({ code: -32603, message: "Internal error" });
  expect(logged).toHaveBeenCalledWith(new Error("The disk is on fire."));
});
