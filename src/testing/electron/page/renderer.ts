import { contextBridge } from "./contextBridge";
import { ipcRendererTo } from "./ipcRenderer";

/** Values that the fake Electron passes to its script in the page. */
declare const electronPage: {
  readonly address: string;
  /** The app's preload script, wrapped in a function. */
  preload(require: (name: string) => unknown, module: { readonly exports: object }, exports: object): void;
};

const { address, preload } = electronPage;
Reflect.deleteProperty(globalThis, "electronPage");

const electron = known("electron", {
  contextBridge: known("contextBridge", contextBridge),
  ipcRenderer: known("ipcRenderer", ipcRendererTo(address)),
});

preload(require, { exports: {} }, {});

function require(name: string): unknown {
  if (name !== "electron") throw new Error(`module not found: ${name}`);
  return electron;
}

/** Throws when a member is read that the fake Electron lacks. */
function known<Members extends object>(what: string, members: Members): Members {
  return new Proxy(members, {
    get(target, name) {
      if (!(name in target)) throw new Error(`The double of Electron doesn't know ${what}.${String(name)}.`);
      return Reflect.get(target, name);
    },
  });
}
