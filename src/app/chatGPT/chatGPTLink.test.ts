/*
 * Runs a ChatGPTLink on fake time against a service that the tests answer by hand. A Control plays
 * the rest of the app: the link takes its client from payments and runs commands on a stub panel,
 * and each request is logged in sent with the second it left. In this log, POST claims a link, GET
 * asks for commands after a number, PATCH reports a result or the panel, and DELETE gives the link
 * up. Tests give answers, let time pass and compare the log or the link's status.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { sleep } from "../../core/http/http";
import type { TransportRequest } from "../../core/http/transport";
import { drivenTransport } from "../../testing/service/plandrel";
import { drivenClient } from "../../testing/service/plandrelClient";
import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";
import { ChatGPTLink } from "./chatGPTLink";

const LINK = { id: "link-1", workspaceOnly: true };
const STATE = { kind: "state" };
const DIGEST = "0123456789abcdefghij-_";
const REMOVE = { kind: "act", action: "remove", line: 1, expectLine: { id: "a1", title: "" } };

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** ChatGPT control that was just turned on, with a service whose responses the test gives. */
class Control {
  readonly service = drivenTransport();
  /** "3 GET 0": after 3 s, the app requested all commands after number 0. */
  readonly sent: string[] = [];
  readonly payments: Pick<PlandrelPaymentModel, "client" | "account"> = {
    client: this.signIn(),
    account: { latest: null } as PlandrelPaymentModel["account"],
  };
  readonly runs: string[] = [];
  /** Duration of each command in ms. */
  takes = 0;
  shown = "items";
  readonly link: ChatGPTLink;
  private readonly began = performance.now();

  constructor() {
    const self = this;
    const panel = {
      get shown() {
        return { mode: self.shown } as unknown as ShownPanel;
      },
      run: async ({ kind }: { readonly kind: string }, signal: AbortSignal) => {
        this.runs.push(kind);
        await sleep(this.takes, signal).catch(() => {});
        return { ok: !signal.aborted, state: panel.shown };
      },
    };
    this.link = new ChatGPTLink(this.payments, panel, () => {});
    this.link.start();
  }

  /** Answers the next requests in order, each with a status and a body. */
  answer(...answers: readonly (readonly [number, object | string])[]): this {
    for (const [status, body] of answers) this.service.answer(status, body);
    return this;
  }

  signIn() {
    // Logs before passing the request on, so one that never gets a response is in sent too. All
    // clients of a control share the log, so requests after another sign-in would show up as well.
    const transport: typeof this.service.transport = (request, signal) => {
      this.sent.push(`${Math.round((performance.now() - this.began) / 1000)} ${told(request)}`);
      return this.service.transport(request, signal);
    };
    return drivenClient({}, { transport }).client;
  }
}

function told({ method, url, body }: TransportRequest): string {
  // If the body has both, only ack is shown: an ack with seq 1 and ok true becomes PATCH
  // {"seq":1,"ok":true}. A panel sent along with it has to be looked up in service.requests.
  const { ack, state } = JSON.parse(String(body ?? "{}"));
  const said = method === "GET" ? new URL(url).searchParams.get("after") : JSON.stringify(ack ?? state);
  return said === undefined ? method : `${method} ${said}`;
}

function batch(...commands: readonly (readonly [seq: number, command: object, request?: string])[]) {
  const sent = commands.map(([seq, command, request]) => ({ seq, by: "Sam", command, ...(request && { request }) }));
  return [200, { commands: sent, seq: Math.max(0, ...commands.map(([seq]) => seq)) }] as const;
}

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1_000);

test("a service in trouble is asked ever later, and one that answers too soon once a second", async () => {
  const control = new Control().answer([429, {}], [429, { error: "Wait." }], [500, {}], [200, LINK], [429, {}]);
  control.answer(batch(), batch());
  const problems = [];
  for (const seconds of [0.5, 1, 6]) {
    await wait(seconds);
    problems.push(control.link.status.problem);
  }
  expect(problems).toEqual([expect.stringMatching(/too often/), "Wait.", expect.stringMatching(/^Can't reach/)]);
  await wait(30);
  // The claims leave 1, 2 and 4 s apart. Empty batches keep the number at 0. The last GET gets no
  // response and stays open, so nothing follows it.
  expect(control.sent).toEqual(["0 POST", "1 POST", "3 POST", "7 POST", "7 GET 0", "8 GET 0", "8 GET 0", "9 GET 0"]);
  expect(control.link.status).toEqual({ state: "on", email: "", problem: null, last: null });
});

test("a link that is lost is claimed anew at once, and ever later when none lasts", async () => {
  const control = new Control().answer([200, LINK], batch([7, STATE]), [200, {}], [410, {}]);
  // The first link brought a command before it was lost, so its successor is claimed in the same
  // second. The next ones are lost at once, and the gaps grow to 1, 2 and 4 s. Each new link asks
  // for commands from 0 again.
  for (let loss = 0; loss < 3; loss += 1) control.answer([200, LINK], [410, {}]);
  await wait(60);
  expect(control.sent.filter(request => !request.includes("PATCH"))).toEqual([
    ...["0 POST", "0 GET 0", "0 GET 7"],
    ...["0 POST", "0 GET 0", "1 POST", "1 GET 0", "3 POST", "3 GET 0", "7 POST"],
  ]);
});

test.each([
  { answers: [[404, {}]], problem: /doesn't offer ChatGPT control/, ends: false },
  { answers: [[403, { error: "Not you." }]], problem: /^Not you\.$/, ends: false },
  { answers: [[200, { id: "link-1" }]], problem: /ChatGPT Business workspace/, ends: true },
  {
    answers: [
      [200, LINK],
      [410, { code: "tessan_moved" }],
    ],
    problem: /moved to Tessan on another computer/,
    ends: false,
  },
  { answers: [[200, LINK], batch([1, STATE]), [403, {}]], problem: /doesn't allow ChatGPT control/, ends: false },
] as const)("after $answers ChatGPT control is off", async ({ answers, problem, ends }) => {
  const control = new Control().answer(...answers);
  await wait(100);
  expect(control.link.status).toMatchObject({ state: "off", problem: expect.stringMatching(problem) });
  // No retry follows within 100 s. Only the link that was granted without workspaceOnly is given
  // up with an extra DELETE.
  expect(control.sent).toHaveLength(answers.length + Number(ends));
  expect(control.sent.at(-1)?.endsWith("DELETE")).toBe(ends);
});

test("a command runs once, however often its answer is sent or its request comes", async () => {
  // The commands arrive as 2 and 1, but run in the order of their numbers.
  const control = new Control().answer([200, LINK], batch([2, REMOVE, DIGEST], [1, STATE]), [200, {}], [500, {}]);
  await wait(0.5);
  expect(control.link.status).toMatchObject({
    state: "connecting",
    last: { by: "Sam", summary: "Removed a quote line" },
  });
  // Only the answer for number 2 is sent again, at 1 and 3 s. Number 3 then brings the same
  // request, which is answered with a note but not run, so runs has a single removal.
  control.answer([500, {}], [204, ""], batch([3, REMOVE, DIGEST]), [200, {}]);
  await wait(5);
  const repeated = "Tessan already did this request, so it wasn't done again.";
  expect(control.sent.slice(2)).toEqual([
    ...['0 PATCH {"seq":1,"ok":true}', '0 PATCH {"seq":2,"ok":true}', '1 PATCH {"seq":2,"ok":true}'],
    ...['3 PATCH {"seq":2,"ok":true}', "3 GET 2", `3 PATCH {"seq":3,"ok":true,"note":"${repeated}"}`, "3 GET 3"],
  ]);
  expect(control.runs).toEqual(["state", "remove"]);
});

test("all commands that come together have 20 seconds", async () => {
  const control = new Control();
  control.takes = 15_000;
  control.answer([200, LINK], batch([1, STATE], [2, REMOVE, DIGEST]), [200, {}], [200, {}]);
  await wait(60);
  // The first command uses 15 of the 20 s, so the second is aborted after 5 of the 15 s it would
  // take.
  expect(control.sent.slice(2, 4)).toEqual(['15 PATCH {"seq":1,"ok":true}', '20 PATCH {"seq":2,"ok":false}']);
});

test("turning it off ends the command, and the link, also one that is only being claimed", async () => {
  const control = new Control();
  control.takes = 15_000;
  control.answer([200, LINK], batch([1, REMOVE, DIGEST]));
  await wait(1);
  control.link.stop();
  // The state is off at once, but settled stays a promise until the service has answered the
  // DELETE. The aborted command sends no result.
  expect([control.link.status.state, control.link.settled]).toEqual(["off", expect.any(Promise)]);
  control.answer([204, {}]);
  await wait(1);
  expect([control.sent.slice(2), control.link.settled]).toEqual([["1 DELETE"], null]);
  control.link.start();
  await wait(1);
  control.link.stop();
  await wait(1);
  // The claim from second 2 is answered only now, after control was turned off, so the link it
  // grants is given up at once.
  control.answer([200, LINK], [200, {}]);
  await wait(1);
  expect(control.sent.slice(3)).toEqual(["2 POST", "4 DELETE"]);
});

test("turned off and on in a hurry, it claims a link when the one before has ended", async () => {
  const control = new Control();
  await wait(1);
  for (const _ of "123") {
    control.link.stop();
    control.link.start();
  }
  await wait(1);
  expect(control.sent, "the service would take the later claim for another computer's").toEqual(["0 POST"]);
  // The first answer grants the old claim, which is then given up. Only after that comes a single
  // new claim, though control was turned on again three times.
  control.answer([200, LINK], [200, {}], [200, LINK]);
  await wait(1);
  expect(control.sent.slice(1)).toEqual(["2 DELETE", "2 POST", "2 GET 0"]);
});

test("another sign-in, or none, turns it off and sends nothing", async () => {
  for (const [next, problem] of [
    [null, "signed out"],
    ["other", "signed in to the Plandrel again"],
  ] as const) {
    const control = new Control().answer([200, LINK]);
    await wait(1);
    Object.assign(control.payments, { client: next && control.signIn() });
    control.link.follow();
    await wait(60);
    expect(control.link.status).toMatchObject({ state: "off", problem: expect.stringContaining(problem) });
    expect(control.sent).toEqual(["0 POST", "0 GET 0"]);
    Object.assign(control.payments, { client: null });
    control.link.start();
    expect(control.link.status).toMatchObject({ state: "off", problem: expect.stringMatching(/^Sign in/) });
  }
});

test("the service hears of the panel once it has settled, and only of what is new", async () => {
  const control = new Control().answer([200, LINK], batch([1, STATE]), [200, {}]);
  const change = async (shown: string, seconds: number) => {
    control.shown = shown;
    control.link.follow();
    await wait(seconds);
  };
  await wait(1);
  await change("items", 2);
  await change("customers", 0.5);
  await change("quotes", 2);
  // Showing the same panel again sends nothing, and customers was replaced after half a second,
  // before it was reported.
  expect(control.sent.slice(4)).toEqual(['5 PATCH {"mode":"quotes"}']);
  // Two requests are open, and this answers the older one, the GET. The result of command 2 waits
  // until the panel sent before it is answered, then carries invoices along, so that panel needs
  // no PATCH of its own.
  control.answer(batch([2, STATE]));
  await change("invoices", 2);
  expect(control.sent, "an older panel is still on its way").toHaveLength(5);
  control.answer([200, {}], [200, {}]);
  await wait(2);
  expect(control.sent.slice(5)).toEqual(['8 PATCH {"seq":2,"ok":true}', "8 GET 2"]);
  expect(control.service.requests[5]?.body).toContain("invoices");
});
