/*
 * Gives the app an object for a page that runs in a browser elsewhere. `open` registers the page's
 * link with the server and tells the test to show the page; afterwards, messages pass through the
 * link, and keys through `KeyRoad`, where the app's listeners see them first. Loading and crashes
 * are reported back by calls to `loaded` and `crashed`. The page's number ties all this together:
 * it is in the news for the test and in the path of the link.
 */
import { readFileSync } from "node:fs";
import type { KeyboardInputEvent, WebContents, WebContentsPrintOptions } from "electron";
import type { Named } from "../fit";
import { type KeyStep, PATH } from "../wire";
import { Emitter, type EventsOf, PreventableEvent } from "./emitter";
import { KeyRoad } from "./keyRoad";
import { checkOptions, destroy } from "./known";
import { outside } from "./outside";
import { FrameDouble, PageIpc } from "./pageIpc";
import { PageLink } from "./pageLink";
import { server } from "./server";
import { type OrderedWindow, windowOrder } from "./windowOrder";

type PageEvents = EventsOf<
  WebContents,
  {
    "before-input-event": [event: PreventableEvent, input: Electron.Input];
    "did-finish-load": [];
    "render-process-gone": [event: PreventableEvent, details: Electron.RenderProcessGoneDetails];
    /** Never emitted, because no test navigates a page. */
    "will-navigate": [event: PreventableEvent];
  }
>;

const KEYS = { Enter: { key: "Enter", code: "Enter", number: 13, text: null } };

/**
 * Number of the newest page. It only grows, so a closed page's number and path aren't used again.
 */
let latest = 0;

/** Fake of Electron's `WebContents`. The page itself runs in the test's browser. */
export class WebContentsDouble
  extends Emitter<PageEvents>
  implements
    Pick<
      WebContents,
      "focus" | "forcefullyCrashRenderer" | "isDestroyed" | "print" | "send" | "sendInputEvent" | "startDrag"
    >,
    Named<WebContents, "ipc" | "mainFrame" | "setWindowOpenHandler">
{
  /** Identifies the page for the test. */
  readonly number: number;
  private isGone = false;
  private readonly frame = new FrameDouble();
  private readonly messages = new PageIpc(this.frame);
  private readonly link = new PageLink(message => this.messages.receive(message));
  /**
   * The first function lets the app's listeners see a key and returns whether one of them
   * prevented it, which they must do before `emit` returns. The second has the test's browser type
   * the key into this page.
   */
  private readonly keys = new KeyRoad(
    input => {
      const event = new PreventableEvent();
      this.emit("before-input-event", event, input);
      return event.defaultPrevented;
    },
    key => outside.tell({ kind: "key", page: this.number, key }),
  );
  private readonly path: string;
  private hasLoaded = (): void => {};

  constructor(
    private readonly preload: string | null,
    /** Parent of the page's window, which can't be used during a print dialog. Null without a parent. */
    private readonly owner: OrderedWindow | null,
  ) {
    super(["before-input-event", "did-finish-load", "render-process-gone", "will-navigate"]);
    latest += 1;
    this.number = latest;
    // Must match the address that the test builds for the preload script: for page 3, `PATH.page`
    // followed by 3.
    this.path = `${PATH.page}${latest}`;
  }

  get ipc(): PageIpc {
    return this.messages;
  }

  get mainFrame(): FrameDouble {
    return this.frame;
  }

  isDestroyed(): boolean {
    return this.isGone;
  }

  focus(): void {}

  send(channel: string, ...args: readonly unknown[]): void {
    // Cloned at once, so later changes to the arguments don't reach the page, and values that
    // can't be cloned, such as functions, throw in the caller.
    this.link.send({ kind: "event", channel, args: structuredClone(args) });
  }

  setWindowOpenHandler(_handler: () => { action: "deny" }): void {}

  sendInputEvent({ type, keyCode, modifiers = [] }: KeyboardInputEvent): void {
    if (type !== "keyDown" || keyCode !== "Enter") throw new Error(`The double of Electron can't send ${keyCode}.`);
    const has = (name: (typeof modifiers)[number]) => modifiers.includes(name);
    const held = { shift: has("shift"), control: has("control"), alt: has("alt"), isRepeat: has("isautorepeat") };
    this.keys.send({ step: "rawKeyDown", ...KEYS[keyCode], ...held });
  }

  startDrag({ file, icon }: Electron.Item): void {
    // A drag with an empty image as its icon is ignored, so the test isn't asked about it.
    if (typeof icon === "string" || !icon.isEmpty()) void outside.ask("startDrag", { file });
  }

  print(options: WebContentsPrintOptions, done: (isPrinted: boolean, reason: string) => void): void {
    checkOptions(options, ["printBackground", "usePrinterDefaultPageSize"]);
    const answer = outside.ask<string>("print", options);
    // The test answers with the reason for failure, and an empty string means printed: "" calls
    // `done(true, "")`, while "cancelled" calls `done(false, "cancelled")`.
    void windowOrder.whileDialog(answer, this.owner).then(reason => done(reason === "", reason));
  }

  /** Resolves when the page has loaded. */
  open(address: string): Promise<void> {
    // Comes before the news, because the page may connect to this path as soon as the test has
    // opened it.
    server.links.set(this.path, this.link);
    const preload = this.preload && readFileSync(this.preload, "utf8");
    outside.tell({ kind: "opened", page: this.number, address, preload });
    return new Promise(resolve => {
      // Kept for `loaded`, the only method that resolves the promise.
      this.hasLoaded = resolve;
    });
  }

  loaded(): void {
    // Listeners are called before the promise of `open` resolves, so code that awaits it runs
    // after them.
    this.emit("did-finish-load");
    this.hasLoaded();
  }

  crashed(): void {
    this.emit("render-process-gone", new PreventableEvent(), { reason: "crashed", exitCode: 1 });
  }

  forcefullyCrashRenderer(): void {
    // Only asks the test to crash the page. The app hears `render-process-gone` once `crashed` is
    // called.
    outside.tell({ kind: "killed", page: this.number });
  }

  /** Beeps at Alt+Enter if the app doesn't handle it, as Windows does. */
  press(key: KeyStep): void {
    const hasArrived = this.keys.send(key);
    // Looks at the `char` step alone, so that the other steps of the same press don't beep as
    // well.
    if (hasArrived && key.step === "char" && key.alt && key.key === "Enter") outside.tell({ kind: "beeped" });
  }

  close(): void {
    // Set first, so that `isDestroyed` is already true for code that runs during the steps below.
    this.isGone = true;
    server.links.delete(this.path);
    this.link.closed();
    outside.tell({ kind: "closed", page: this.number });
    destroy(this);
  }
}
