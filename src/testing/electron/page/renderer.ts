import { contextBridge } from "./contextBridge";
import { ipcRendererTo } from "./ipcRenderer";

/** What the double puts into a page before anything else runs in it. */
declare const electronPage: {
  /** Where the main process listens to it. */
  readonly address: string;
  /** The app's own script for the page. */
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

/** Throws when it is asked for a member that the double doesn't have. */
function known<Members extends object>(what: string, members: Members): Members {
  return new Proxy(members, {
    get(target, name) {
      if (!(name in target)) throw new Error(`The double of Electron doesn't know ${what}.${String(name)}.`);
      return Reflect.get(target, name);
    },
  });
}
