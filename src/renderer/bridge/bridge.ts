import { useEffect, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";
import type { WornTheme } from "../../core/appearance/themeStyle";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { type Answered, DRAWN, IF_GONE, type PageBridge } from "../../core/bridge/pageBridge";
import type { WindowKind, Windows } from "../../core/bridge/windows";

/** In the page before any of its scripts run. */
declare const tessan: PageBridge;

type Arguments<Intent> = Intent extends (...args: infer Given) => void ? Given : never;

type Send<Intents> = <Name extends keyof Intents & string>(name: Name, ...args: Arguments<Intents[Name]>) => void;

let sentIntents = 0;
/** Of those, as many as the state that is drawn knows of. Null where it doesn't say. */
let answeredIntents: number | null = null;

/** While `ifGone` notes what would be sent. */
let noted: (readonly unknown[])[] | null = null;

/** Has this sent if the page or what it shows goes before it is called again. Null: nothing any more. */
export function ifGone(callback: (() => void) | null): void {
  const intents: (readonly unknown[])[] = [];
  noted = intents;
  callback?.();
  noted = null;
  tessan.send(IF_GONE, ...intents);
}

/** Makes the `send` of a window's views, which knows what that window may ask for. */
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

/** Those that wait until what is drawn shows all that was sent before them. */
let waiting: readonly { readonly sent: number; readonly callback: () => void }[] = [];

/** Calls back once what is drawn shows all that was sent so far, which may be at once. */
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
 * Calls back once, with the first state that knows of all that was sent so far and isn't still working on it. Gives the
 * function that calls it off.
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

/** Makes the `request` of the panel's views, which knows what may be asked and what is answered. */
export function requester<Requests>(): Ask<Requests> {
  return (name, ...args) => tessan.invoke(name, ...args) as ReturnType<Ask<Requests>>;
}

export function sendFieldReport(report: FieldReport): void {
  tessan.field(report);
}

export function dragPicturePage(page: number): void {
  tessan.drag(page);
}

/** Calls back each time the person opens this window anew. Gives the function that ends that. */
export function whenAppeared(callback: () => void): () => void {
  return tessan.onAppeared(callback);
}

export type WindowState = Windows[WindowKind]["state"] & WornTheme;

/** Of one that was overtaken, or is there already, only the style still counts, since that is sent once. */
function latest(before: WindowState | null, next: WindowState): WindowState {
  const isOld = ((next as Answered).sent ?? 1) <= ((before as Answered | null)?.sent ?? 0);
  const state = before && isOld ? before : next;
  const theme = next.theme ?? before?.theme;
  if (state === before && theme === before.theme) return before;
  return theme ? { ...state, theme } : state;
}

/** How long a frame may take. A page that can't be seen may get none. In milliseconds. */
const FRAME = 50;

/** Calls back when what was changed can be seen. */
export function onceSeen(callback: () => void): void {
  const frame = new Promise<void>(done => requestAnimationFrame(() => setTimeout(done)));
  const patience = new Promise(done => setTimeout(done, FRAME));
  // One that was loaded out of sight has drawn nothing, and gets no frame before it is shown.
  if (document.hidden || performance.getEntriesByType("paint").length === 0) callback();
  else void Promise.race([frame, patience]).then(callback);
}

/** The latest state pushed to this window. It listens before it says so, or the answer would be missed. */
export function useAppState(): WindowState | null {
  const [state, setState] = useState<WindowState | null>(null);
  useEffect(() => {
    // A style is sent once, and the state that brought it may be replaced before it is drawn.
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
