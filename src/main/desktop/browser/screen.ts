import type { WebSocket } from "ws";
import { encode } from "./page/codec";
import {
  type DesktopEvent,
  type DesktopMessage,
  type DesktopUpdate,
  type DesktopView,
  type PageTasks,
  TAKEN_OVER,
} from "./page/protocol";
import { onMessage } from "./pageSocket";

interface Task {
  readonly update: DesktopUpdate;
  done(value: unknown): void;
  failed(error: Error): void;
}

/**
 * Connection to the browser tab that simulates a desktop. Without a tab, tasks such as showing a menu wait until one is
 * opened.
 */
export class Screen {
  /** Number of times that a browser tab has connected. Includes reloads of the tab. */
  pageCount = 0;
  private socket: WebSocket | null = null;
  private readonly tasks = new Map<number, Task>();
  private lastTask = 0;
  private isDrawing = false;

  constructor(
    private readonly view: () => DesktopView,
    private readonly receive: (event: DesktopEvent) => void,
  ) {}

  get isOpen(): boolean {
    return this.socket !== null;
  }

  connected(socket: WebSocket): void {
    this.socket?.close(TAKEN_OVER);
    this.socket = socket;
    this.pageCount += 1;
    onMessage<DesktopMessage>(socket, message => {
      if (socket === this.socket) this.read(message);
    });
    socket.on("close", () => {
      if (socket === this.socket) this.socket = null;
    });
    this.send({ kind: "view", view: this.view() });
    for (const { update } of this.tasks.values()) this.send(update);
  }

  /** Redraws the desktop page after a change. Several changes at once cause only one redraw. */
  changed(): void {
    if (this.isDrawing) return;
    this.isDrawing = true;
    queueMicrotask(() => {
      this.isDrawing = false;
      this.send({ kind: "view", view: this.view() });
    });
  }

  run<Name extends keyof PageTasks>(
    name: Name,
    ...args: Parameters<PageTasks[Name]>
  ): Promise<ReturnType<PageTasks[Name]>> {
    const id = ++this.lastTask;
    const update: DesktopUpdate = { kind: "task", id, name, args };
    return new Promise((done, failed) => {
      this.tasks.set(id, { update, done: value => done(value as ReturnType<PageTasks[Name]>), failed });
      this.send(update);
    });
  }

  private read(message: DesktopMessage): void {
    if (message.kind !== "done" && message.kind !== "failed") {
      this.receive(message);
      return;
    }
    const task = this.tasks.get(message.id);
    this.tasks.delete(message.id);
    if (message.kind === "done") task?.done(message.value);
    else task?.failed(new Error(message.reason));
  }

  private send(update: DesktopUpdate): void {
    this.socket?.send(encode(update));
  }
}
