import { expect, test } from "vitest";
import { drivenClient } from "../../testing/service/plandrelClient";
import type { StreamTransport } from "../http/transport";
import { parseJSON } from "../values/json";
import { type AssistantRequest, askAssistant } from "./assistant";

const SCHEMA = '{"type":"object","properties":{"lines":{"type":"array","maxItems":1e2}}}';
const REQUEST: AssistantRequest = {
  task: "list",
  instructions: "Match the “lines”.",
  catalog: "# Catalog\nB30",
  message: "L1: B30 × 2",
  schema: parseJSON(SCHEMA) as AssistantRequest["schema"],
};
const SENT = `{"task":"list","instructions":"Match the “lines”.","catalog":"# Catalog\\nB30","messages":[{"role":"user","content":"L1: B30 × 2"}],"schema":${SCHEMA}`;
const PICTURE = { mediaType: "image/png", data: "iVBORw0KGgo=", name: "list.png" };
const { signal } = new AbortController();

function streamOf(answer: object, sent: unknown[] = []): StreamTransport {
  return async ({ body }, onHead, onText) => {
    sent.push(body);
    const head = { status: 200, header: () => "text/event-stream" };
    onHead(head);
    onText(`event: delta\ndata: {"text":"B30"}\n\nevent: done\ndata: ${JSON.stringify(answer)}\n\n`);
    return { ...head, text: "" };
  };
}

test("a question goes out with its schema as it is, and its answer comes back as it is", async () => {
  const { client, service } = drivenClient();
  for (const [request, end] of [
    [REQUEST, "}"],
    [{ ...REQUEST, image: PICTURE }, ',"image":{"mediaType":"image/png","data":"iVBORw0KGgo="}}'],
  ] as const) {
    service.answer(200, { text: ' {"lines":[]}\n', stopReason: "end_turn" });
    expect(await askAssistant(client, request, signal)).toBe(' {"lines":[]}\n');
    expect(service.requests.at(-1)).toMatchObject({
      ...{ method: "POST", body: SENT + end, timeout: 120_000 },
      url: expect.stringMatching(/\/api\/tessan\/assistant$/),
    });
  }
});

test("a question whose answer is shown while it is written asks for a stream", async () => {
  const [sent, shown]: [unknown[], string[]] = [[], []];
  const { client } = drivenClient({}, { streamTransport: streamOf({ text: "B30 × 2" }, sent) });
  expect(await askAssistant(client, REQUEST, signal, piece => shown.push(piece))).toBe("B30 × 2");
  expect([sent, shown]).toEqual([[`${SENT},"stream":true}`], ["B30"]]);
});

const NO_ANSWER = { kind: "unavailable", status: 0, message: "Quorvel's AI didn't answer. Try again." };

test.each([
  { answer: { text: "B30", stopReason: "refusal" }, error: { kind: "refused", status: 200, code: "refusal" } },
  { answer: { text: "B30", stopReason: "max_tokens" }, error: { kind: "refused", status: 200, code: "max_tokens" } },
  { answer: { text: " \n" }, error: NO_ANSWER },
  { answer: { text: ["B30"] }, error: NO_ANSWER },
])("$answer is a failure, which says whether the person has seen a part", async ({ answer, error }) => {
  const { client, service } = drivenClient({}, { streamTransport: streamOf(answer) });
  service.answer(200, answer);
  await expect(askAssistant(client, REQUEST, signal)).rejects.toMatchObject({ ...error, streamed: false });
  const streamed = askAssistant(client, REQUEST, signal, () => {});
  await expect(streamed).rejects.toMatchObject({ ...error, streamed: true });
});
