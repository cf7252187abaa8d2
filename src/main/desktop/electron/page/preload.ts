/*
 * Connects the page to the main process through a `tessan` object, without giving it `ipcRenderer`
 * itself. Intents and reports go out as messages, while keys are asked about synchronously. States
 * come back as events or with the answer to a key, and `catchUp` is told of both.
 */
import { contextBridge, type IpcRendererEvent, ipcRenderer } from "electron";
import type { KeyPress } from "../../../../core/bridge/keys";
import type { KeyAnswer, PageBridge, PageMessage } from "../../../../core/bridge/pageBridge";
import { CatchUp } from "../../page/catchUp";
import { decideKeys } from "../../page/decideKeys";
import { CHANNEL } from "./channels";

const post = (message: PageMessage): void => ipcRenderer.send(CHANNEL.message, message);

/**
 * Raises the state event locally with `isDue` set, so `catchUp` and the page's listeners receive
 * it before `emit` returns.
 */
const draw = (state: unknown): void => void ipcRenderer.emit(CHANNEL.state, null, state, true);
const catchUp = new CatchUp({ draw, ask: () => void ask(null) });
ipcRenderer.on(CHANNEL.state, (_event, state: unknown, isDue = false) => catchUp.state(state, isDue));

ipcRenderer.on(CHANNEL.pulse, () => ipcRenderer.send(CHANNEL.pulse));

function listen(channel: string, listener: (value: unknown, isDue?: boolean) => void): () => void {
  // Keeps Electron's event from the page. `off` needs this same function to remove the listener.
  const onEvent = (_event: IpcRendererEvent, value: unknown, isDue = false): void => listener(value, isDue);
  ipcRenderer.on(channel, onEvent);
  return () => ipcRenderer.off(channel, onEvent);
}

const bridge: PageBridge = {
  send(name, ...args) {
    catchUp.intent(name);
    post({ kind: "intent", name, args });
  },
  invoke: (name, ...args) => ipcRenderer.invoke(CHANNEL.request, name, args),
  field: report => post({ kind: "field", report }),
  ready: () => post({ kind: "ready" }),
  drag: page => post({ kind: "drag", page }),
  onState: listener => listen(CHANNEL.state, listener),
  onAppeared: listener => listen(CHANNEL.appeared, () => listener()),
};

contextBridge.exposeInMainWorld("tessan", bridge);

function ask(press: KeyPress | null): boolean {
  // Blocks the page until the main process answers. States pushed meanwhile come with the answer
  // and are drawn before the key's result is returned.
  const { isTaken, states }: KeyAnswer = ipcRenderer.sendSync(CHANNEL.key, press);
  for (const state of states) draw(state);
  return isTaken;
}

decideKeys({
  isTaken: ask,
  typed(sign) {
    const isForNext = catchUp.isLeaving && sign !== "";
    ipcRenderer.send(CHANNEL.typed, isForNext ? sign : null);
    return isForNext;
  },
  catchUp: () => catchUp.run(),
});
