import { randomBytes } from "node:crypto";
import { setTimeout } from "node:timers/promises";
import { SCREEN_LINK } from "../../core/chatGPT/screenLink";
import { type JSONObject, objectValue, parseJSONObject, stringifyJSON } from "../../core/values/json";
import { fieldText } from "../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes, webPage } from "./routes";

const CLAIM_LINK = `POST ${SCREEN_LINK}`;
const WAIT_FOR_COMMANDS = `GET ${SCREEN_LINK}`;
const TELL_PANEL = `PATCH ${SCREEN_LINK}`;
const END_LINK = `DELETE ${SCREEN_LINK}`;
/** Page where a developer can play ChatGPT. */
const CHATGPT_PAGE = "/chatgpt";

const LONGEST_WAIT = 25_000;

export const screenLinkRoutes: Routes = {
  [CLAIM_LINK]: { scope: "assistant", answer: ({ zoho }) => ({ id: zoho.of(ChatGPT).claim(), workspaceOnly: true }) },
  [WAIT_FOR_COMMANDS]: { scope: "assistant", answer: wait },
  [TELL_PANEL]: { scope: "assistant", answer: tell },
  [END_LINK]: { scope: "assistant", answer: end },
  [`GET ${CHATGPT_PAGE}`]: { scope: null, answer: () => chatPage({ kind: "state" }, "") },
  [`POST ${CHATGPT_PAGE}`]: { scope: null, answer: chat },
};

interface Queued {
  readonly sent: JSONObject & { readonly seq: number };
  readonly answered: (answer: JSONObject) => void;
}

/** Simulated ChatGPT with the company's connector. Controls one panel at a time. */
export class ChatGPT {
  panel: JSONObject | null = null;
  private links = 0;
  private isLinked = false;
  private commands = 0;
  private queue: readonly Queued[] = [];
  private wake = () => {};

  get link(): string | null {
    return this.isLinked ? `link-${this.links}` : null;
  }

  /**
   * Sends a command to the panel, and returns the reply. A repeated `request` is passed on each time, as the service
   * does.
   */
  ask(command: JSONObject, request = randomBytes(16).toString("base64url")): Promise<JSONObject> {
    this.commands += 1;
    const sent = { seq: this.commands, sentAt: Date.now(), by: "Sam Ortiz", request, command };
    return new Promise(answered => {
      this.queue = [...this.queue, { sent, answered }];
      this.wake();
    });
  }

  claim(): string | null {
    this.end();
    this.links += 1;
    this.isLinked = true;
    return this.link;
  }

  end(): void {
    this.isLinked = false;
    this.panel = null;
    this.wake();
  }

  /** Resolves when there is a command, or after 25 s. */
  async waiting(after: number): Promise<readonly JSONObject[]> {
    const next = () => this.queue.filter(({ sent }) => sent.seq > after).map(({ sent }) => sent);
    if (next().length === 0) {
      const called = new Promise<void>(resolve => {
        this.wake = resolve;
      });
      await Promise.race([called, setTimeout(LONGEST_WAIT, null, { ref: false })]);
    }
    return next();
  }

  told(panel: JSONObject | null, ack: JSONObject | null): void {
    this.panel = panel;
    const answered = this.queue.filter(({ sent }) => sent.seq === Number(fieldText(ack?.seq)));
    this.queue = this.queue.filter(each => !answered.includes(each));
    for (const each of answered) each.answered({ ...ack, state: panel });
  }
}

async function wait({ zoho, query }: RouteRequest): Promise<Answer> {
  const chatGPT = zoho.of(ChatGPT);
  if (query.id !== chatGPT.link) return gone(chatGPT);
  const commands = await chatGPT.waiting(Number(query.after));
  if (query.id !== chatGPT.link) return gone(chatGPT);
  return { commands, seq: Math.max(Number(query.after), ...commands.map(({ seq }) => Number(seq))) };
}

function tell({ zoho, body }: RouteRequest): Answer {
  const chatGPT = zoho.of(ChatGPT);
  if (body.id !== chatGPT.link) return gone(chatGPT);
  chatGPT.told(objectValue(body.state), objectValue(body.ack));
  return {};
}

function end({ zoho, body }: RouteRequest): Answer {
  const chatGPT = zoho.of(ChatGPT);
  if (body.id === chatGPT.link) chatGPT.end();
  return {};
}

/** Response if another computer has claimed the link, or the service has ended the link. */
function gone({ link }: ChatGPT): Refusal {
  return new Refusal(410, link === null ? {} : { code: "tessan_moved" });
}

async function chat({ zoho, body }: RouteRequest): Promise<Answer> {
  const chatGPT = zoho.of(ChatGPT);
  const command = parseJSONObject(fieldText(body.command));
  return chatPage(command, chatGPT.link ? stringifyJSON(await chatGPT.ask(command)) : "ChatGPT control is off.");
}

function chatPage(command: JSONObject, answer: string): Answer {
  const [typed, said] = [stringifyJSON(command), answer].map(text =>
    text.replaceAll("&", "&amp;").replaceAll("<", "&lt;"),
  );
  const form = `<form method="post"><textarea name="command" cols="80">${typed}</textarea><button>Send</button></form>`;
  return webPage(`A command for the panel, as JSON:${form}<p>${said}`);
}
