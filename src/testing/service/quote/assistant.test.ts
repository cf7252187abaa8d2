/*
 * Checks the assistant of the test service by sending it requests through the app's client. The
 * first test starts a service and uses the fetch transports, to cover streaming and scopes. The
 * others hand their requests to a service in memory. Together they cover answers that a test has
 * queued, answers that the service makes up, and requests that it refuses.
 */
import { expect, test } from "vitest";
import { matchCabinetList } from "../../../core/cabinetList/matchCabinetList";
import { listPictureRequest } from "../../../core/cabinetList/pictures/pictureRequest";
import { type AssistantRequest, askAssistant } from "../../../core/plandrel/assistant";
import { fetchStreamTransport, fetchTransport } from "../../computer/nodeNetwork";
import { COMPANY_ITEMS } from "../../records/cabinets";
import { MemoryService } from "../memoryService";
import { drivenClient } from "../plandrelClient";
import { startService } from "../service";
import { showroom } from "../zoho/zoho";
import { ASSISTANT, ServiceAI } from "./assistant";

const { signal } = new AbortController();
/**
 * The service only compares the start of the data with the media type and checks its length, so
 * this needn't be a whole picture.
 */
const PICTURE = listPictureRequest({ mediaType: "image/jpeg", data: "/9j/4AAQ" }, "");
const answers = {
  type: "array",
  items: {
    type: "object",
    properties: { line: { type: "string" }, sku: { type: ["string", "null"] }, join: { type: "boolean" } },
  },
};
/**
 * The first line names two SKUs of the catalog, and the service takes the first, B30_WS. The
 * second names none, so its SKU is null.
 */
const QUESTION: AssistantRequest = {
  task: "list",
  instructions: "Match them.",
  catalog: "# Catalog\nSKU | name\nB15_WS | Base 15\nB30_WS | Base 30 | x",
  message: "# Lines\nL1 (line 2): b3o\nRules: several fit: B30_WS, B15_WS\nL2 (line 4): sink\nRules: not found",
  schema: { type: "object", properties: { answers } },
};

test("the service's AI says what a test tells it, piece by piece, to those who may ask it", async () => {
  const service = await startService();
  const transports = { transport: fetchTransport, streamTransport: fetchStreamTransport, now: Date.now };
  const { client } = drivenClient(await service.connection(), transports);
  // The text is longer than 40 UTF-16 units, so the service cuts it into three events. Its
  // characters outside ASCII take several bytes each and must survive the stream.
  const [text, pieces]: [string, string[]] = ['{"lines":["B30 – “white” 🗄️ x2"],"note":null}', []];
  // Each request takes one entry: the first call succeeds, and the second gets the same text but
  // fails because of its stop reason.
  service.zoho.of(ServiceAI).toSay.push({ text }, { text, stopReason: "max_tokens" });
  expect(await askAssistant(client, PICTURE, signal, piece => pieces.push(piece))).toBe(text);
  expect([pieces.length > 1, pieces.join("")]).toEqual([true, text]);
  await expect(askAssistant(client, PICTURE, signal)).rejects.toMatchObject({ code: "max_tokens" });

  // The new connection claims the assistant although its scope has just left the grants, so the
  // request must fail for lack of that scope.
  service.grants = service.grants.filter(grant => grant !== "assistant");
  const { client: denied } = drivenClient(await service.connection({ assistant: true }), transports);
  await expect(askAssistant(denied, PICTURE, signal)).rejects.toMatchObject({ code: "insufficient_scope" });
  await service.stop();
});

test("untold, it answers with items of the catalog", async () => {
  const { client } = drivenClient({}, { transport: new MemoryService(showroom()).transport });
  const { lines } = JSON.parse(await askAssistant(client, PICTURE, signal));
  const matched = matchCabinetList(lines.join("\n"), COMPANY_ITEMS).lines;
  // The service writes each line's place as its quantity, x1, x2 and so on. The comparison
  // therefore fails if a line isn't matched exactly, is out of order or has a wrong quantity.
  expect(matched.map(({ status, quantity }) => `${quantity} ${status}`)).toEqual(
    matched.map((_, place) => `${place + 1} exact`),
  );
  expect(JSON.parse(await askAssistant(client, QUESTION, signal))).toEqual({
    answers: [
      { line: "L1", sku: "B30_WS", join: false },
      { line: "L2", sku: null, join: false },
    ],
  });
});

// Each row spoils one field of a request that is otherwise accepted. Undefined stands for a
// missing field, and “model” for one that the service doesn't know.
test.each([
  ["task", "photo"],
  ["instructions", ""],
  ["messages", []],
  ["messages", ["One", "Two"].map(content => ({ role: "user", content }))],
  ["schema", undefined],
  ["image", undefined],
  ["image", { mediaType: "image/png", data: "/9j/4AAQ" }],
  ["image", { mediaType: "image/jpeg", data: `/9j/${"A".repeat(700_000)}` }],
  ["stream", "yes"],
  ["model", "any"],
])("a request with a wrong “%s” is refused", async (member, value) => {
  const service = new MemoryService(showroom());
  const { client } = drivenClient({}, { transport: service.transport });
  // This request is accepted, and its recorded body is the basis for the spoilt one, so only the
  // replaced field can cause the refusal.
  await askAssistant(client, PICTURE, signal);
  const body = { ...service.askedOf(ASSISTANT)[0]?.body, [member]: value };
  const refused = client.send({ method: "POST", path: "/api/tessan/assistant", scope: "assistant", body });
  await expect(refused).rejects.toMatchObject({ status: 400, message: expect.stringContaining(`“${member}”`) });
});
