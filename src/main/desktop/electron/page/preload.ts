import { contextBridge, type IpcRendererEvent, ipcRenderer } from "electron";
import type { KeyAnswer, PageBridge, PageMessage } from "../../../../core/bridge/pageBridge";
import { decideKeys } from "../../page/decideKeys";
import { CHANNEL } from "./channels";

const post = (message: PageMessage): void => ipcRenderer.send(CHANNEL.message, message);

function listen(channel: string, listener: (value: unknown) => void): () => void {
  const onEvent = (_event: IpcRendererEvent, value: unknown): void => listener(value);
  ipcRenderer.on(channel, onEvent);
  return () => ipcRenderer.off(channel, onEvent);
}

const bridge: PageBridge = {
  send: (name, ...args) => post({ kind: "intent", name, args }),
  invoke: (name, ...args) => ipcRenderer.invoke(CHANNEL.request, name, args),
  field: report => post({ kind: "field", report }),
  ready: () => post({ kind: "ready" }),
  drag: page => post({ kind: "drag", page }),
  onState: listener => listen(CHANNEL.state, listener),
  onAppeared: listener => listen(CHANNEL.appeared, () => listener()),
};

contextBridge.exposeInMainWorld("tessan", bridge);

decideKeys({
  isTaken(press) {
    const { isTaken, states }: KeyAnswer = ipcRenderer.sendSync(CHANNEL.key, press);
    for (const state of states) ipcRenderer.emit(CHANNEL.state, null, state);
    return isTaken;
  },
  typed: () => ipcRenderer.send(CHANNEL.typed),
});
