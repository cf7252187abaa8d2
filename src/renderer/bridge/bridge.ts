import { useEffect, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { type Answered, DRAWN, IF_GONE, type PageBridge } from "../../core/bridge/pageBridge";
import type { WindowKind, Windows } from "../../core/bridge/windows";

/** Connection to the main process. Exists before any script of the page runs. */
declare const tessan: PageBridge;

type Arguments<Intent> = Intent extends (...args: infer Given) => void ? Given : never;

type Send<Intents> = <Name extends keyof Intents & string>(name: Name, ...args: Arguments<Intents[Name]>) => void;

let sentIntents = 0;
/** Number of messages to the main process whose results this page already shows. Null if unknown. */
let answeredIntents: number | null = null;

/** Messages that `ifGone` is collecting, to send them together. Null while each message is sent immediately. */
let noted: (readonly unknown[])[] | null = null;

/**
 * Prevents losing typed text if the page closes: the main process then handles the messages that `callback` sends. Null
 * cancels this.
 */
export function ifGone(callback: (() => void) | null): void {
  const intents: (readonly unknown[])[] = [];
  noted = intents;
  callback?.();
  noted = null;
  tessan.send(IF_GONE, ...intents);
}

/**
 * Creates the function with which a window sends messages to the main process. Its type allows only this window's
 * messages.
 */
export function sender<Kind extends WindowKind>(): Send<Windows[Kind]["intents"]> {
  return (name, ...args) => {
    if (noted) {
      noted.push([name, ...args]);
      return;
    }
    sentIntents += 1;
    tessan.send(name, ...args);
  };
}

/** Callbacks that wait until the page shows the results of its earlier messages. `sent` is the number of these messages. */
let waiting: readonly { readonly sent: number; readonly callback: () => void }[] = [];

/**
 * Calls back once the page shows the results of all messages that it has sent to the main process. If it already does,
 * calls back immediately.
 */
export function whenDrawn(callback: () => void): void {
  waiting = [...waiting, { sent: sentIntents, callback }];
  callBack();
}

function callBack(): void {
  const isDue = ({ sent }: { readonly sent: number }) => answeredIntents === null || answeredIntents >= sent;
  const due = waiting.filter(isDue);
  waiting = waiting.filter(each => !isDue(each));
  for (const { callback } of due) callback();
}

/**
 * Calls back when the page has received the results of all messages sent so far. Waits longer while `isWorking` returns
 * true.
 */
export function whenAnswered(callback: () => void, isWorking?: (state: WindowState) => boolean): () => void {
  const sent = sentIntents;
  const stop = tessan.onState(state => {
    if (((state as Answered).answered ?? sent) < sent || isWorking?.(state as WindowState)) return;
    stop();
    callback();
  });
  return stop;
}

type Reply<Request> = Request extends (...args: never[]) => infer Given ? Given : never;

type Ask<Requests> = <Name extends keyof Requests & string>(
  name: Name,
  ...args: Arguments<Requests[Name]>
) => Promise<Reply<Requests[Name]>>;

/** Creates the `request` function for a window's views. Its type knows the arguments and reply of each request. */
export function requester<Requests>(): Ask<Requests> {
  return (name, ...args) => tessan.invoke(name, ...args) as ReturnType<Ask<Requests>>;
}

export function sendFieldReport(report: FieldReport): void {
  tessan.field(report);
}

export function dragPicturePage(page: number): void {
  tessan.drag(page);
}

/** Calls back each time the user opens this window. Returns a function that ends the subscription. */
export function whenAppeared(callback: () => void): () => void {
  return tessan.onAppeared(callback);
}

export type WindowState = Windows[WindowKind]["state"] & WornTheme;

/**
 * Returns the newer of the states `before` and `next`. If `next` is outdated, its theme is still used, because each
 * theme is sent only once.
 */
function latest(before: WindowState | null, next: WindowState): WindowState {
  const isOld = ((next as Answered).sent ?? 1) <= ((before as Answered | null)?.sent ?? 0);
  const state = before && isOld ? before : next;
  const theme = next.theme ?? before?.theme;
  if (state === before && theme === before.theme) return before;
  return theme ? { ...state, theme } : state;
}

/** Maximum ms to wait for the browser to draw. A hidden page may never be drawn. */
const FRAME = 50;

/** Calls back when the latest changes are visible. */
export function onceSeen(callback: () => void): void {
  const frame = new Promise<void>(done => requestAnimationFrame(() => setTimeout(done)));
  const patience = new Promise(done => setTimeout(done, FRAME));
  // A page that hasn't been visible yet isn't drawn, so waiting would be pointless.
  if (document.hidden || performance.getEntriesByType("paint").length === 0) callback();
  else void Promise.race([frame, patience]).then(callback);
}

/**
 * Returns the latest state of this window. Subscribes before calling `ready`, because the main process replies with the
 * first state.
 */
export function useAppState(): WindowState | null {
  const [state, setState] = useState<WindowState | null>(null);
  useEffect(() => {
    // Uses the previous state too, because it may hold a theme that is sent only once and not drawn yet.
    const stop = tessan.onState((pushed, isDue) => {
      const show = () => setState(before => latest(before, pushed as WindowState));
      if (isDue) flushSync(show);
      else show();
    });
    tessan.ready();
    return stop;
  }, []);
  useLayoutEffect(() => {
    answeredIntents = (state as Answered | null)?.answered ?? null;
    callBack();
    if ((state as Answered | null)?.isAwaited) onceSeen(() => tessan.send(DRAWN));
  }, [state]);
  return state;
}
