import { rmSync } from "node:fs";
import { setTimeout as pause } from "node:timers/promises";
import type { BrowserContext, Page } from "playwright-core";
import { expect } from "vitest";
import { WebSocket } from "ws";
import type { WindowKind } from "../../core/bridge/windows";
import { encode } from "../../main/desktop/browser/page/codec";
import { onMessage } from "../../main/desktop/browser/pageSocket";
import type { Program } from "../app/programs";
import { chordMoves, signMoves } from "./keyboard";
import { OpenPages, type PageParts } from "./openPages";
import { type Deed, type News, PATH, type Question, type Screen } from "./wire";

export interface ElectronAppParts extends PageParts {
  readonly program: Program;
  readonly userFolder: string;
  readonly context: BrowserContext;
  /** Runs the app once more. Gives the exit code. */
  startAgain(args: readonly string[]): Promise<number>;
}

/** The built app on a double of Electron, with the person and all of Windows in the test's hands. */
export class ElectronApp {
  screen: Screen = { visible: [], inFront: "" };
  /** All that the app has copied, in order. */
  readonly copied: string[] = [];
  /** With which arguments the app starts anew once it has ended. */
  readonly relaunched: (readonly string[])[] = [];
  /** How often Windows has beeped. */
  beeps = 0;
  private readonly questions = new Set<Question>();
  /** Errors that nothing in the app has caught, and those in its pages' consoles. */
  private readonly faults: string[] = [];
  private readonly pages: OpenPages;
  /** To the double in the app's process. It is heard from the start: the double tells everything once. */
  private readonly socket: WebSocket;

  constructor(private readonly parts: ElectronAppParts) {
    this.socket = new WebSocket(parts.address.replace("http", "ws") + PATH.outside);
    this.pages = new OpenPages(parts.context, parts, {
      loaded: page => this.does({ kind: "loaded", page }),
      crashed: page => this.does({ kind: "crashed", page }),
      // When the app has ended, a page that was still loading finds nobody.
      failed: reason => void (this.socket.readyState === WebSocket.OPEN && this.faults.push(reason)),
    });
    onMessage<News>(this.socket, news => this.hear(news));
  }

  page(kind: WindowKind): Promise<Page> {
    return this.pages.find(kind);
  }

  /** The process of its page ends. */
  crash(kind: WindowKind): Promise<void> {
    return this.pages.crash(kind);
  }

  /** What the person has on the computer. It stays until `stop`. */
  get userFolder(): string {
    return this.parts.userFolder;
  }

  /** The exit code, once the app has ended by itself. */
  get ended(): Promise<number> {
    return this.parts.program.ended;
  }

  /** The person does something, or something happens. Nothing waits for what comes of it. */
  does(deed: Deed): void {
    if (this.socket.readyState === WebSocket.OPEN) this.socket.send(encode(deed)); // The app may have ended.
  }

  press(keys: string): void {
    for (const move of chordMoves(keys)) this.does({ kind: "key", ...move });
  }

  /** With a pause in milliseconds between the signs, and none after the last. */
  async type(text: string, between: () => number): Promise<void> {
    for (const [place, sign] of [...text].entries()) {
      if (place > 0) await pause(between());
      for (const move of signMoves(sign)) this.does({ kind: "key", ...move });
    }
  }

  /** Answers what the app asks of Windows by this function of Electron, once it does. Gives what it asked. */
  async answer(by: string, answer: unknown): Promise<unknown> {
    const found = () => [...this.questions].find(question => question.by === by);
    await expect.poll(found).toBeDefined();
    const question = found();
    if (!question) throw new Error(`The app doesn't ask for ${by}.`);
    this.questions.delete(question);
    this.does({ kind: "answered", question: question.number, answer });
    return question.details;
  }

  chooseInTray(item: string): void {
    this.does({ kind: "clickedTray" });
    this.does({ kind: "chose", item });
  }

  startAgain(...args: readonly string[]): Promise<number> {
    return this.parts.startAgain(args);
  }

  /** Fails when something went wrong that no test looked at. */
  async stop(): Promise<void> {
    const { program, context, userFolder } = this.parts;
    program.kill();
    await Promise.all([program.ended, context.close()]);
    rmSync(userFolder, { recursive: true, force: true });
    expect(this.faults).toEqual([]);
  }

  private hear(news: News): void {
    switch (news.kind) {
      case "screen":
        this.screen = news.screen;
        break;
      case "copied":
        this.copied.push(news.text);
        break;
      case "relaunched":
        this.relaunched.push(news.args);
        break;
      case "beeped":
        this.beeps += 1;
        break;
      case "asked":
        this.questions.add(news.question);
        break;
      case "failed":
        this.faults.push(news.reason);
        break;
      default:
        this.pages.hear(news);
    }
  }
}
