import { EventEmitter } from "node:events";
import type { IpcMain, IpcMainEvent, IpcMainInvokeEvent } from "electron";
import type { Fit } from "../fit";
import type { PageMessage } from "../wire";
import { PreventableEvent } from "./emitter";
import { Known } from "./known";

/** Main frame of a page. The preload script runs only there. */
export class FrameDouble extends Known {}

class SentEvent extends PreventableEvent implements Pick<IpcMainEvent & IpcMainInvokeEvent, "returnValue" | "type"> {
  readonly type = "frame";

  constructor(
    readonly senderFrame: FrameDouble | null,
    private readonly answer: (value: unknown) => void,
  ) {
    super();
  }

  /** Replies to `sendSync`, which blocks the page until then. */
  set returnValue(value: unknown) {
    this.answer(structuredClone(value));
  }
}

/** Members of an IPC event that the app may use. */
type Asked = Pick<SentEvent, "defaultPrevented" | "preventDefault" | "senderFrame" | "type">;
type Listener = Fit<
  Parameters<IpcMain["on"]>[1],
  (event: Asked & Pick<SentEvent, "returnValue">, ...args: readonly unknown[]) => void
>;
type Handler = Fit<Parameters<IpcMain["handle"]>[1], (event: Asked, ...args: readonly unknown[]) => unknown>;

export class PageIpc extends Known {
  private readonly listeners = new EventEmitter();
  private readonly handlers = new Map<string, Handler>();

  constructor(private readonly frame: FrameDouble) {
    super();
  }

  on(channel: string, listener: Listener): this {
    this.listeners.on(channel, listener);
    return this;
  }

  handle(channel: string, handler: Handler): void {
    if (this.handlers.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`);
    this.handlers.set(channel, handler);
  }

  /** Passes a page's message to the app, and returns the reply. */
  async receive({ kind, channel, args }: PageMessage): Promise<unknown> {
    if (kind !== "invoke") {
      return new Promise(resolve => this.listeners.emit(channel, new SentEvent(this.frame, resolve), ...args));
    }
    const handler = this.handlers.get(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    return structuredClone(await handler(new SentEvent(this.frame, () => {}), ...args));
  }
}
