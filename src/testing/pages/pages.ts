import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import type { BrowserContext, BrowserContextOptions, Page, ViewportSize } from "playwright-core";
import { FOR_TESTS } from "../../../scripts/folders.mjs";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { IF_GONE, type PageBridge, type PageMessage } from "../../core/bridge/pageBridge";
import { contentPolicy, readPageFile } from "../../main/desktop/pageFiles";
import type { WindowState } from "../../renderer/bridge/bridge";
import { chromiumBrowser } from "../computer/chromium";
import { NORMAL } from "../shot";

/** HTML files in the folder of built pages. */
type PageName = "panel" | "ordinary" | "gallery" | "painted" | "list/listPictures";
const WITHOUT_WINDOW: readonly PageName[] = ["painted", "list/listPictures"];

/** Opens the app's pages in a browser. The test plays the main process. */
export interface Pages {
  /** Opens a page and waits until it is drawn. A panel without a state stays empty. */
  open(page: PageName, state?: unknown, options?: OpenOptions): Promise<OpenPage>;
  /** Needed after each test, because animations of open pages slow down later tests. */
  closeOpenPages(): Promise<void>;
}

/** Display settings that can change while a page is open. */
type Media = Pick<BrowserContextOptions, "colorScheme" | "contrast" | "forcedColors" | "reducedMotion">;
/** Settings that need a separate browser context, and therefore a new process. */
type Surroundings = Pick<BrowserContextOptions, "bypassCSP" | "deviceScaleFactor">;

/** Pages have no motion unless the test asks for it, because animations cost 60 drawn frames a second. */
export interface OpenOptions extends Media, Surroundings {
  readonly viewport?: ViewportSize;
  /** Value of `window` in the page's address. */
  readonly kind?: string;
  /** True if the caller closes the page itself. */
  readonly stays?: boolean;
  readonly onCrash?: () => void;
  /** Replies to the page's requests. Default: null. */
  readonly answer?: (name: string, ...args: readonly unknown[]) => unknown;
  /** Receives each message of the page at once. The test then has to push all states itself, including the first. */
  readonly hear?: (message: PageMessage) => void;
}

export interface OpenPage {
  readonly page: Page;
  /** Sends states to the page. Resolves after a frame in which the page could draw the last of them. */
  push(...states: readonly unknown[]): Promise<void>;
  messages(): Promise<readonly PageMessage[]>;
  /** Name and arguments of each intent that the page has sent. */
  intents(): Promise<readonly (readonly unknown[])[]>;
  lastReport(): Promise<unknown>;
}

export async function startPages(): Promise<Pages> {
  const server = createServer((request, response) => {
    const file = readPageFile(join(FOR_TESTS, "pages"), new URL(request.url ?? "", "http://localhost").pathname);
    response.writeHead(file ? 200 : 404, {
      "Content-Type": file?.type ?? "text/plain",
      "Cache-Control": "max-age=3600",
      "Content-Security-Policy": contentPolicy("'self'"),
    });
    // A browser with visible windows can't show an error response without text.
    response.end(file?.bytes ?? "not found");
  });
  await new Promise<void>(resolve => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  const origin = `http://127.0.0.1:${port}`;
  const browser = await chromiumBrowser();
  const contexts = new Map<string, Promise<BrowserContext>>();
  /** Opens an empty page, which keeps the context's process alive. */
  const newContext = async (key: string, surroundings: Surroundings) => {
    const context = await browser.newContext(surroundings);
    await (await context.newPage()).goto(`${origin}/empty`);
    // A fake clock affects all pages of a context. Later tests therefore get a new context.
    const install = context.clock.install.bind(context.clock);
    context.clock.install = time => {
      contexts.delete(key);
      return install(time);
    };
    return context;
  };
  const contextWith = (surroundings: Surroundings) => {
    const key = JSON.stringify(surroundings);
    const context = contexts.get(key) ?? newContext(key, surroundings);
    contexts.set(key, context);
    return context;
  };
  const opened = new Set<Page>();

  return {
    async open(name, state, options = {}) {
      const { kind = "panel", answer = () => null, hear, viewport = NORMAL, stays, onCrash } = options;
      const { colorScheme = "light", reducedMotion = "reduce" } = options;
      const { contrast = "no-preference", forcedColors = "none" } = options;
      const { bypassCSP = true, deviceScaleFactor = 1 } = options;
      const context = await contextWith({ bypassCSP, deviceScaleFactor });
      const page = await context.newPage();
      if (!stays) opened.add(page);
      if (onCrash) page.on("crash", onCrash);
      await Promise.all([
        page.setViewportSize(viewport),
        page.emulateMedia({ colorScheme, contrast, forcedColors, reducedMotion }),
        page.exposeFunction("answerRequest", answer),
        hear && page.exposeFunction("hearMessage", hear),
        page.addInitScript(placeBridge, state),
      ]);
      await page.goto(`${origin}/${styled(name, state)}.html?window=${kind}`);
      if (!WITHOUT_WINDOW.includes(name))
        await page.evaluate(isEmpty => test.begun(isEmpty), name === "panel" && !state);
      const messages = () => page.evaluate(() => test.messages);
      return {
        page,
        messages,
        push: (...next) =>
          page.evaluate(async pushed => {
            for (const state of pushed) test.push(state);
            await test.frame();
          }, next),
        intents: async () =>
          (await messages()).flatMap(message =>
            message.kind === "intent" && message.name !== IF_GONE ? [[message.name, ...message.args]] : [],
          ),
        lastReport: async () =>
          (await messages()).flatMap(message => (message.kind === "field" ? [message.report] : [])).at(-1),
      };
    },
    async closeOpenPages() {
      await Promise.all([...opened].map(page => page.close()));
      opened.clear();
    },
  };
}

/** All windows except the panel share another style sheet. */
function styled(name: PageName, state: unknown): PageName {
  const { window = "panel" } = (state ?? {}) as Partial<WindowState>;
  return name === "panel" && window !== "panel" ? "ordinary" : name;
}

/** Functions that `placeBridge` adds to the page for tests. */
declare const test: {
  readonly messages: PageMessage[];
  push(state: unknown): void;
  frame(): Promise<void>;
  /**
   * Waits until the page is drawn or asks for a state. Playwright's own waits would load a script of 300 KB into each
   * page.
   */
  begun(isEmpty: boolean): Promise<void>;
};

declare const answerRequest: PageBridge["invoke"];
declare const hearMessage: ((message: PageMessage) => void) | undefined;

function placeBridge(state: unknown) {
  const messages: PageMessage[] = [];
  const listeners = new Set<(state: unknown) => void>();
  const push = (next: unknown) => {
    for (const listener of listeners) listener(next);
  };
  const post = (message: PageMessage) => {
    messages.push(message);
    if (typeof hearMessage === "function") hearMessage(message);
  };
  const tessan: PageBridge = {
    send: (name, ...args) => post({ kind: "intent", name, args }),
    invoke: (name, ...args) => answerRequest(name, ...args),
    field: (report: FieldReport) => post({ kind: "field", report }),
    ready() {
      post({ kind: "ready" });
      if (state) push(state);
    },
    drag: page => void messages.push({ kind: "drag", page }),
    onState(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    onAppeared: () => () => {},
  };
  const frame = () => new Promise<void>(done => requestAnimationFrame(() => setTimeout(done)));
  const begun = async (isEmpty: boolean) => {
    const hasBegun = () =>
      isEmpty ? messages.some(({ kind }) => kind === "ready") : document.querySelector("#app > *") !== null;
    while (!hasBegun()) await frame();
    await frame(); // Effects run after the frame.
  };
  Object.assign(globalThis, { tessan, test: { messages, push, frame, begun } });
}
