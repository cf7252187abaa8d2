/*
 * Connects a page to its main process in two ways: a WebSocket carries messages, replies and
 * events, and a blocking HTTP request carries synchronous calls. Outgoing messages are numbered,
 * and the reply or failure that names a number settles the promise that `invoke` stored under it.
 * Both ways share the list of messages that may be unsent, which a synchronous call takes along.
 */
import type { IpcRenderer } from "electron";
import { decode, encode } from "../../../main/desktop/browser/page/codec";
import type { Fit } from "../fit";
import type { PageMessage, PageUpdate, SyncMessage } from "../wire";

type Listener = Fit<Parameters<IpcRenderer["on"]>[1], (event: object, ...args: readonly unknown[]) => void>;

/** Fake of Electron's `ipcRenderer`, connected to the main process at this address. */
export function ipcRendererTo(address: string) {
  const listeners = new Map<string, Set<Listener>>();
  const replies = new Map<number, { done(value: unknown): void; failed(error: Error): void }>();
  const life = crypto.randomUUID();
  let latest = 0;
  /** Latest messages that may not have been sent yet, because the socket sends some only when this thread is idle. */
  let unsure: PageMessage[] = [];

  const socket = new WebSocket(address.replace("http", "ws"));
  socket.binaryType = "arraybuffer";
  const opened = new Promise<void>(done => {
    socket.onopen = () => done();
  });
  socket.onmessage = ({ data }) => {
    const update = decode(data) as PageUpdate;
    if (update.kind === "event") {
      for (const listener of listeners.get(update.channel) ?? []) listener({}, ...update.args);
      return;
    }
    const waiting = replies.get(update.to);
    // Removed before settling, so each number is answered once. An update for an unknown number is
    // ignored.
    replies.delete(update.to);
    if (update.kind === "reply") waiting?.done(update.value);
    else waiting?.failed(new Error(`Error invoking remote method: ${update.reason}`));
  };

  const message = (kind: PageMessage["kind"], channel: string, args: readonly unknown[]): PageMessage => {
    latest += 1;
    // Cloned because a later `sendSync` may encode the message again, after the caller has changed
    // its objects.
    return { life, number: latest, kind, channel, args: structuredClone(args) };
  };
  const post = (sent: PageMessage): void => {
    const data = encode(sent);
    const isOpen = socket.readyState === WebSocket.OPEN;
    // Once the open socket has nothing buffered, earlier messages count as sent. Until then they
    // pile up: after three posts during connecting, the list holds all three.
    if (isOpen && socket.bufferedAmount === 0) unsure = [];
    unsure.push(sent);
    if (isOpen) socket.send(data);
    else void opened.then(() => socket.send(data));
  };

  const calls = {
    send: (channel: string, ...args: readonly unknown[]) => post(message("send", channel, args)),
    sendSync(channel: string, ...args: readonly unknown[]): unknown {
      // The socket still sends the messages in `before`, so one can arrive twice, with the same
      // `life` and `number`.
      const question: SyncMessage = { before: unsure, message: message("sendSync", channel, args) };
      unsure = [];
      const request = new XMLHttpRequest();
      request.open("POST", address, false);
      request.send(encode(question));
      return JSON.parse(request.responseText).value;
    },
    invoke(channel: string, ...args: readonly unknown[]): Promise<unknown> {
      const sent = message("invoke", channel, args);
      post(sent);
      // Stored after posting, which misses nothing, because socket events wait until the running
      // code ends.
      return new Promise((done, failed) => replies.set(sent.number, { done, failed }));
    },
  } satisfies Pick<IpcRenderer, "invoke" | "send" | "sendSync">;

  return {
    ...calls,
    on(channel: string, listener: Listener): void {
      listeners.set(channel, (listeners.get(channel) ?? new Set()).add(listener));
    },
    off(channel: string, listener: Listener): void {
      listeners.get(channel)?.delete(listener);
    },
    emit(channel: string, event: object | null, ...args: readonly unknown[]): void {
      for (const listener of listeners.get(channel) ?? []) listener(event ?? {}, ...args);
    },
  };
}
