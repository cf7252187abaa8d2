import { expect, onTestFinished, test, vi } from "vitest";
import type { JSONObject } from "../../../core/values/json";
import { Content, Refusal } from "../routes";
import { startService } from "../service";
import { ZOHO, ZOHO_WRITE } from "./zoho";
import { crmPage, success } from "./zohoAnswers";
import type { ZohoRoutes } from "./zohoRelay";

async function zohoWith(zohoRoutes: ZohoRoutes, { stops = true } = {}) {
  const service = await startService({ zohoRoutes });
  if (stops) onTestFinished(() => service.stop());
  const address = `${service.address}/api/tessan/zoho`;
  const headers = { Authorization: `Bearer ${(await service.connection()).accessToken}` };
  return {
    service,
    read: (query: string) => fetch(`${address}?${query}`, { headers }),
    write: (body: object) => fetch(address, { method: "POST", headers, body: JSON.stringify(body) }),
  };
}

test("a write reaches its route and the feature's records, unless a fault names its path", async () => {
  class Notes {
    all: readonly JSONObject[] = [];
  }
  const { service, read, write } = await zohoWith({
    "crm GET Tests/:id/Notes": ({ zoho, query }) => crmPage(zoho.of(Notes).all, query),
    "crm POST Tests/:test/Notes": ({ zoho, ids, query, body }) => {
      zoho.of(Notes).all = [...zoho.of(Notes).all, { ...ids, ...query, ...body }];
      return success({}, 201);
    },
  });
  const note = (path: string) => write({ service: "crm", path, query: { send: "true" }, body: { text: "Call back" } });
  const notes = async (page: number) => (await read(`service=crm&path=Tests/7/Notes&per_page=1&page=${page}`)).json();

  service.next(`${ZOHO_WRITE}?path=Tests/8/Notes`, { answer: new Refusal(504) });
  for (const path of ["Tests/7/Notes", "Tests/8/Notes", "Tests/9/Notes"]) await note(path);

  expect([await notes(1), await notes(2), await notes(3)].map(({ zoho }) => zoho)).toMatchObject([
    { body: { data: [{ test: "7", send: "true", text: "Call back" }], info: { more_records: true } } },
    { body: { data: [{ test: "9" }], info: { more_records: false } } },
    { status: 204, body: null },
  ]);
});

test("two routes of one name fail at the start, whatever they call their IDs", async () => {
  const zohoRoutes: ZohoRoutes = { "inventory GET items/:item": () => success({}) };
  await expect(startService({ zohoRoutes })).rejects.toThrow('two routes named "inventory GET items/:id"');
});

test("bytes arrive as they are", async () => {
  const bytes = new Uint8Array([0x25, 0xff, 0, 0xfe]);
  const { read } = await zohoWith({ "books GET tests": () => new Content("application/pdf", bytes) });
  const answer = await read("service=books&path=tests");
  expect(answer.headers.get("Content-Type")).toBe("application/pdf");
  expect(new Uint8Array(await answer.arrayBuffer())).toEqual(bytes);
});

test("a stream arrives piece by piece, and can break off", async () => {
  let goOn = () => {};
  const firstIsRead = new Promise<void>(resolve => (goOn = resolve));
  async function* pieces() {
    yield "one ";
    await firstIsRead;
    yield "two ";
  }
  const { service, read } = await zohoWith({ "books GET tests": () => new Content("text/event-stream", pieces()) });
  const arrived: string[] = [];
  const listen = async () => {
    const { body } = await read("service=books&path=tests");
    const write = (piece: string) => {
      arrived.push(piece);
      goOn();
    };
    await body?.pipeThrough(new TextDecoderStream()).pipeTo(new WritableStream({ write }));
  };
  await listen();
  expect(arrived).toEqual(["one ", "two "]);

  service.next(ZOHO, { answer: "half", landed: true });
  await expect(listen()).rejects.toThrow("terminated");
});

test("a stream that throws ends its answer and fails the test", async () => {
  const error = vi.spyOn(console, "error").mockReturnValue();
  onTestFinished(() => error.mockRestore());
  async function* pieces() {
    yield "one ";
    throw new Error("No second piece.");
  }
  const routes: ZohoRoutes = { "books GET tests": () => new Content("text/event-stream", pieces()) };
  const { service, read } = await zohoWith(routes, { stops: false });
  await expect(read("service=books&path=tests").then(answer => answer.text())).rejects.toThrow();
  await expect(service.stop()).rejects.toThrow("No second piece.");
});
