import { ChatGPTLink } from "../../app/chatGPT/chatGPTLink";
import { ChatGPTPanel } from "../../app/chatGPT/chatGPTPanel";
import { chatGPTCommand } from "../../core/chatGPT/chatGPTCommand";
import type { CommandAnswer, ShownPanel } from "../../core/chatGPT/shownPanel";
import { type JSONObject, parseJSON, stringifyJSON } from "../../core/values/json";
import { ChatGPT } from "../service/screenLink";
import { Quoting } from "./quoting";

/** Panel used by a salesperson and by ChatGPT. The test sends ChatGPT's commands. */
export class Showroom {
  /** Fake window of the panel. */
  readonly screen = {
    isPanelVisible: true,
    isPanelModal: false,
    isPanelUnderHands: false,
    panelQuestion: null as string | null,
    bringUpPanel: () => {
      this.screen.isPanelVisible = true;
    },
  };
  readonly panel: ChatGPTPanel;
  readonly link: ChatGPTLink;

  private constructor(readonly quoting: Quoting) {
    const { app } = quoting;
    this.panel = new ChatGPTPanel(app, this.screen);
    this.link = new ChatGPTLink(app.payments, this.panel, () => {});
    app.subscribe(() => this.link.follow());
  }

  /** Opens the panel, and waits until the catalog and the customers are loaded. */
  static async open(): Promise<Showroom> {
    const quoting = await new Quoting().ready();
    quoting.app.customers.sync();
    while (!quoting.app.customers.hasDirectory) await quoting.atRest();
    return new Showroom(quoting);
  }

  get app() {
    return this.quoting.app;
  }

  get chatGPT(): ChatGPT {
    return this.quoting.service.zoho.of(ChatGPT);
  }

  /** Sends a command through the service, which works only while ChatGPT control is on. */
  ask(command: JSONObject, request?: string): Promise<CommandAnswer> {
    return askPanel(this.chatGPT, command, request);
  }

  /** Runs a command in the panel, without the service. */
  run(command: JSONObject, signal = new AbortController().signal): Promise<CommandAnswer> {
    const read = chatGPTCommand(parseJSON(stringifyJSON(command)));
    if (!read) throw new Error("That is no command.");
    return this.panel.run(read, signal);
  }
}

/** Sends a command, and reads the answer from JSON like ChatGPT. */
export async function askPanel(chatGPT: ChatGPT, command: JSONObject, request?: string): Promise<CommandAnswer> {
  return JSON.parse(stringifyJSON(await chatGPT.ask(command, request)));
}

/** Names row `n`, counted from 1, for a command. The ID and title let the panel notice that the row has changed. */
export function rowOf({ rows }: ShownPanel, n: number) {
  return { row: n, expect: { id: rows[n - 1]?.id ?? "", title: rows[n - 1]?.title ?? "" } };
}

export function lineOf({ quote }: ShownPanel, n: number) {
  const line = quote?.lines[n - 1];
  return { line: n, expectLine: { id: line?.id ?? "", title: line?.name ?? "" } };
}
