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
  /** Starts a second process of the app, and returns its exit code. */
  startAgain(args: readonly string[]): Promise<number>;
}

/** Built app on a fake Electron. The test plays the user and Windows. */
export class ElectronApp {
  screen: Screen = { visible: [], inFront: "" };
  /** Everything that the app has copied to the clipboard, in order. */
  readonly copied: string[] = [];
  /** Arguments of each relaunch that the app has requested. */
  readonly relaunched: (readonly string[])[] = [];
  beeps = 0;
  private readonly questions = new Set<Question>();
  /** Uncaught errors of the app, and console errors of its pages. */
  private readonly faults: string[] = [];
  private readonly pages: OpenPages;
  /** Connection to the fake Electron. Opened at once, because each event is sent only once. */
  private readonly socket: WebSocket;

  constructor(private readonly parts: ElectronAppParts) {
    this.socket = new WebSocket(parts.address.replace("http", "ws") + PATH.outside);
    this.pages = new OpenPages(parts.context, parts, {
      loaded: page => this.does({ kind: "loaded", page }),
      crashed: page => this.does({ kind: "crashed", page }),
      // Ignores pages that were still loading when the app ended.
      failed: reason => void (this.socket.readyState === WebSocket.OPEN && this.faults.push(reason)),
    });
    onMessage<News>(this.socket, news => this.hear(news));
  }

  page(kind: WindowKind): Promise<Page> {
    return this.pages.find(kind);
  }

  crash(kind: WindowKind): Promise<void> {
    return this.pages.crash(kind);
  }

  /** Home folder of the simulated user. Deleted by `stop`. */
  get userFolder(): string {
    return this.parts.userFolder;
  }

  /** Exit code of the app's process. */
  get ended(): Promise<number> {
    return this.parts.program.ended;
  }

  /** Simulates an action of the user or an event of Windows, without waiting for its effect. */
  does(deed: Deed): void {
    if (this.socket.readyState === WebSocket.OPEN) this.socket.send(encode(deed)); // The app may have ended.
  }

  press(keys: string): void {
    for (const move of chordMoves(keys)) this.does({ kind: "key", ...move });
  }

  /** Types text, with a pause in ms between characters. */
  async type(text: string, between: () => number): Promise<void> {
    for (const [place, sign] of [...text].entries()) {
      if (place > 0) await pause(between());
      for (const move of signMoves(sign)) this.does({ kind: "key", ...move });
    }
  }

  /**
   * Waits until the app calls the Electron function `by`, such as "showSaveDialog", and answers the call. Returns its
   * arguments.
   */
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

  /** Fails the test if the app or a page had an uncaught error. */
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
