import type { BrowserContext, CDPSession, Page } from "playwright-core";
import { type KeyStep, type News, PATH } from "./wire";

export interface PageParts {
  /** Address of the fake Electron, which also serves the app's pages. */
  readonly address: string;
  /** Script that adds the fake Electron to a page. */
  readonly renderer: string;
}

interface PageEvents {
  loaded(page: number): void;
  crashed(page: number): void;
  failed(reason: string): void;
}

interface OpenPage {
  readonly opened: Opened;
  readonly page: Page;
  readonly keyboard: CDPSession;
}

type Opened = Extract<News, { readonly kind: "opened" }>;
type Change = Exclude<Extract<News, { readonly page: number }>, Opened>;
type Themed = Extract<News, { readonly kind: "themed" }>;

/** Shows each window of the app as a tab of the test's browser. Changes of a page are applied in order. */
export class OpenPages {
  private readonly pages = new Map<number, Promise<OpenPage>>();
  private colorScheme: "dark" | "light" = "light";

  constructor(
    private readonly context: BrowserContext,
    private readonly parts: PageParts,
    private readonly events: PageEvents,
  ) {}

  hear(news: Opened | Change | Themed): void {
    if (news.kind === "themed") {
      this.wear(news.theme === "dark" ? "dark" : "light");
      return;
    }
    const before = this.pages.get(news.page);
    // The page may have been closed or crashed meanwhile.
    if (news.kind !== "opened") before?.then(page => change(page, news)).catch(() => {});
    else this.add(news.page, this.open(news, before));
  }

  async find(kind: string): Promise<Page> {
    return (await this.ofKind(kind)).page;
  }

  /** Crashes all pages of the app, because they share one process. */
  async crash(kind: string): Promise<void> {
    const { keyboard } = await this.ofKind(kind);
    void keyboard.send("Page.crash").catch(() => {}); // A crashed page sends no response.
  }

  private async ofKind(kind: string): Promise<OpenPage> {
    for (const opened of this.pages.values()) {
      const open = await opened.catch(() => null); // Null if the page crashed while it was opening.
      if (open && kindOf(open) === kind) return open;
    }
    throw new Error(`There is no window ${kind}.`);
  }

  private add(number: number, page: Promise<OpenPage>): void {
    page.catch(() => {}); // The test may end before the page is open.
    this.pages.set(number, page);
  }

  private wear(colorScheme: "dark" | "light"): void {
    this.colorScheme = colorScheme;
    for (const opened of this.pages.values()) {
      opened.then(({ page }) => page.emulateMedia({ colorScheme })).catch(() => {});
    }
  }

  /** Opens a page. Replaces a crashed page, which can't be used again. */
  private async open(opened: Opened, before?: Promise<OpenPage>): Promise<OpenPage> {
    await before?.then(crashed => crashed.page.close()).catch(() => {});
    const { page: number, address, preload } = opened;
    const { colorScheme, events, parts } = this;
    const page = await this.context.newPage();
    page.on("load", () => events.loaded(number));
    page.on("crash", () => events.crashed(number));
    page.on("pageerror", error => events.failed(String(error.stack)));
    page.on("console", message => {
      if (message.type() === "error") events.failed(message.text());
    });
    await page.emulateMedia({ colorScheme });
    if (preload !== null) await page.addInitScript(beginning(`${parts.address}${PATH.page}${number}`, preload, parts));
    const keyboard = await this.context.newCDPSession(page);
    void page.goto(address.replace(/^(?!file:)[\w-]+:\/\/app/, parts.address)).catch(() => {}); // The test may end while the page is loading.
    return { opened, page, keyboard };
  }
}

/** Script that runs the app's preload script on the fake Electron, before a page's own scripts. */
function beginning(address: string, preload: string, { renderer }: PageParts): string {
  return `if (window === top) {
    globalThis.electronPage = {
      address: ${JSON.stringify(address)},
      preload(require, module, exports) {\n${preload}\n},
    };
    ${renderer}
  }`;
}

function kindOf({ opened }: OpenPage): string | null {
  return new URL(opened.address).searchParams.get("window");
}

async function change({ page, keyboard }: OpenPage, news: Change): Promise<unknown> {
  switch (news.kind) {
    case "key":
      return keyboard.send("Input.dispatchKeyEvent", inputEvent(news.key));
    case "sized":
      return page.setViewportSize({ width: news.width, height: news.height });
    case "killed":
      return keyboard.send("Page.crash");
    case "closed":
      return page.close();
  }
}

function inputEvent({ step, key, code, number, text, shift, control, alt, isRepeat }: KeyStep) {
  return {
    type: step,
    key,
    code,
    windowsVirtualKeyCode: number,
    autoRepeat: isRepeat,
    isSystemKey: alt && !control,
    modifiers: (alt ? 1 : 0) + (control ? 2 : 0) + (shift ? 8 : 0),
    ...(step === "char" && text !== null && { text }),
  };
}
