import { onTestFinished, vi } from "vitest";
import type { WindowKind } from "../../core/bridge/windows";
import type { PanelState } from "../../core/panel/panelView";
import { memoryFiles } from "../computer/memoryFiles";
import { signedInFiles } from "../people/signedIn";
import { handOff } from "../records/handOff";
import { SAM } from "../service/account";
import { company } from "../service/company/company";
import { connectionWith } from "../service/plandrel";
import { finishInTessan } from "../service/quote/plandrelPage";
import { ChatGPT } from "../service/screenLink";
import type { Chance } from "./chance";
import { Person, type Sent } from "./person";
import { seededChance } from "./seededChance";
import { TroubledService } from "./troubledService";
import { WholeApp } from "./wholeApp";
import { INTENTS, REQUESTS } from "./wishes";

const MINUTE = 60_000;
const PAUSES = [0, 0, 20, 100, 600, 3_000, 3_000, 3_000, 3_000, 3_000];
const LINKS = [
  "com.quorvel.tessan://open?mode=quotes&q=QT",
  "com.quorvel.tessan://open?mode=x",
  "com.quorvel.tessan://quote/open#tessan-design=%7B%7D",
  finishInTessan({ B30_WS: 2, W3030_WS: 1 }),
];
const COMMANDS = [
  { kind: "state" },
  { kind: "show", mode: "quotes", search: "QT" },
  { kind: "show", quote: true },
  { kind: "show", step: "next" },
  { kind: "act", action: "add", quantity: 2 },
];
const OTHER_COMPANY = { ...SAM, booksOrganizationId: "700000002", booksOrganizationName: "Hollis Kitchens" };
/** Log messages caused by the simulated disk or desktop, not by a fault in the code. */
const KNOWN_TROUBLE = /ENOSPC|not be saved|not be cleared|clipboard is in use|No program opens/;
/** Texts that tell the user to check for a duplicate before trying again. */
const WARNING = /before (?:trying|you)|check (?:in )?Zoho|couldn['’]t tell|not confirm|may have|may be in/i;
const UNDER_WAY =
  /^(?:is)?(?:busy|loading|saving|sending|creating|starting|reading|planning|working|signingIn|\w*syncing)/i;

/** A simulated user does random things while the service, the disk and the desktop fail now and then. */
export class BadDay {
  readonly faults: string[] = [];
  /** Log of the user's actions, to explain a fault. */
  readonly diary: string[] = [];
  /** Steps that reopen each place at the end of the test, to find work that never finished. */
  private readonly visits = new Set([
    "showPickups closePickups",
    "showSalesOrders openSalesOrder:6000029 closeSalesOrders",
    "showSquareSales:sales closeSquareSales",
  ]);
  private readonly chance: Chance;
  private readonly person: Person;
  private readonly service: TroubledService;
  private readonly disk = signedInFiles(connectionWith(), memoryFiles());
  private whole: WholeApp;

  constructor(seed: number) {
    this.chance = seededChance(seed);
    process.on("unhandledRejection", this.unhandled);
    vi.spyOn(console, "error").mockImplementation((...logged) => {
      if (!KNOWN_TROUBLE.test(logged.map(String).join())) this.fault("Logged", ...logged);
    });
    onTestFinished(() => this.close());
    this.person = new Person(this.chance);
    this.service = new TroubledService(company(40), this.chance);
    this.service.person = { ...SAM, canOverride: true };
    this.whole = this.start();
  }

  /** Loads the lists, sends each intent once with null arguments, and then lets the service fail. */
  async begin(): Promise<void> {
    await vi.advanceTimersByTimeAsync(MINUTE);
    for (const window of this.whole.pages.keys()) {
      const wishes = INTENTS[window].filter(({ parameters }) => parameters.length > 0);
      for (const { name, parameters } of wishes) this.send(window, { name, args: parameters.map(() => null) });
    }
    await vi.advanceTimersByTimeAsync(MINUTE);
    this.service.isWell = false;
  }

  async step(): Promise<void> {
    const { chance, service } = this;
    try {
      this.diary.push(service.sentTwice.acts.run(this.diary.length, () => this.act()));
      await vi.advanceTimersByTimeAsync(chance.happens(0.004) ? 60 * MINUTE : chance.one(PAUSES));
      this.look();
    } catch (error) {
      this.fault("Thrown", error);
    }
  }

  /** Ends the failures, reopens all visited places to find unfinished work, and closes the panel. */
  async end(): Promise<void> {
    this.service.isWell = true;
    if (!this.whole.app.payments.isConnected) this.signIn();
    await vi.advanceTimersByTimeAsync(20 * MINUTE);
    await this.lookForUnderWay();
    for (const sent of closing(this.panelState)) this.send("panel", sent);
    for (const visit of this.visits) await this.visit(visit);
    for (let presses = 0; presses < 5 && this.whole.panel.isVisible; presses += 1) {
      for (const sent of closing(this.panelState)) this.send("panel", sent);
      this.whole.panel.press("Escape");
      await vi.advanceTimersByTimeAsync(1_000);
    }
    if (this.whole.panel.isVisible) this.faults.push("Escape doesn't close the panel.");
  }

  private async visit(visit: string): Promise<void> {
    if (!this.whole.panel.isVisible) this.whole.windows.showSearch();
    for (const step of visit.split(" ")) {
      const [name = "", ...args] = step.split(":");
      this.send("panel", { name, args });
      await vi.advanceTimersByTimeAsync(5_000);
      await this.lookForUnderWay();
    }
  }

  /** Reports work that still runs after two minutes. A list may refresh at any time, so shorter work is fine. */
  private async lookForUnderWay(): Promise<void> {
    const found = () => [...this.whole.states()].flatMap(([window, state]) => underWay(state, window));
    for (let looks = 0; looks < 12 && found().length > 0; looks += 1) await vi.advanceTimersByTimeAsync(10_000);
    this.faults.push(...found());
  }

  close(): void {
    process.off("unhandledRejection", this.unhandled);
  }

  private readonly unhandled = (error: unknown) => this.fault("Unhandled", error);

  private get panelState(): PanelState {
    return this.whole.states().get("panel") as PanelState;
  }

  private start(): WholeApp {
    return new WholeApp(this.service, this.chance, this.disk);
  }

  private act(): string {
    const { chance, person, whole } = this;
    if (!whole.app.payments.isConnected && chance.happens(0.3)) {
      whole.app.connection.returnToConnectedCatalog();
      this.signIn();
      return "back to work";
    }
    if (chance.happens(0.07)) return this.somethingElse();
    if (!whole.panel.isVisible) whole.windows.showSearch();
    return chance.happens(0.85) ? this.send("panel", person.nextStep(this.panelState)) : this.useWindow();
  }

  /** Sends a random intent or key press to a random window. */
  private useWindow(): string {
    const { chance, person, whole } = this;
    const [window, page] = chance.one([...whole.pages, ["panel", whole.panel], ["panel", whole.panel]] as const);
    if (chance.happens(0.8)) {
      const wishes = window === "panel" ? [...INTENTS.panel, ...REQUESTS] : INTENTS[window];
      return this.send(window, person.ask(chance.one(wishes), page.pushed));
    }
    const key = person.press();
    page.events.key(key);
    return `${window}: ${key.ctrl ? "Ctrl+" : ""}${key.alt ? "Alt+" : ""}${key.shift ? "Shift+" : ""}${key.code}`;
  }

  private send(window: WindowKind, { name, args }: Sent): string {
    const { events } = this.whole.pages.get(window) ?? this.whole.panel;
    const isRequest = REQUESTS.some(each => each.name === name);
    if (!isRequest) events.message({ kind: "intent", name, args });
    else events.request(name, args).catch(() => {}); // A real page would receive the error.
    return `${window}: ${name} ${JSON.stringify(args)}`;
  }

  private somethingElse(): string {
    const { chance, service, whole } = this;
    const { app, windows } = whole;
    const happenings: { readonly [what: string]: () => void } = {
      "the shortcut": () => windows.toggleSearch(),
      "a link": () => whole.links.handleArguments([chance.one(LINKS)]),
      "an assistant's quote": () => app.assistantQuotes.receive(handOff()),
      "a command of ChatGPT's": () => void service.zoho.of(ChatGPT).ask(chance.one(COMMANDS)),
      "an item of a menu": () => {
        const item = chance.one([...whole.tray, ...whole.menu]);
        if (item !== "separator") item.run();
      },
      "the sign-in": () => this.signIn(),
      "out of the demo": () => app.connection.returnToConnectedCatalog(),
      "the sign-out": () => app.connection.disconnect(),
      "another company": () => {
        service.person = service.person === OTHER_COMPANY ? SAM : OTHER_COMPANY;
      },
      "a new start": () => {
        whole.kill();
        service.sentTwice.cutOff();
        this.whole = this.start();
      },
    };
    const what = chance.one(Object.keys(happenings));
    // Frequent sign-outs would leave no time for anything else.
    const isRare = /sign-out|company|start/.test(what) && chance.happens(0.8);
    if (!isRare) happenings[what]?.();
    return isRare ? "nothing" : what;
  }

  private signIn(): void {
    const { app } = this.whole;
    void app.payments.signIn();
    setTimeout(() => this.whole.comeBack(), 10);
  }

  /** Checks that each window's state can be sent, and that no write request was repeated. */
  private look(): void {
    const states = this.whole.states();
    for (const [window, state] of states) checkPlain(state, window);
    const { documents, searchMode, selectedID } = states.get("panel") as PanelState;
    if (documents && selectedID !== null) this.visits.add(`switchMode:${searchMode} selectDocument:${selectedID}`);
    const { sentTwice } = this.service;
    const told = [JSON.stringify(states.get("panel")), this.whole.app.quote.notice?.text];
    if (WARNING.test(told.join())) sentTwice.looked();
    this.faults.push(...sentTwice.found.splice(0));
  }

  private fault(how: string, ...what: readonly unknown[]): void {
    const told = what.map(each => (each instanceof Error ? each.stack : String(each)));
    this.faults.push(`${how}: ${told.join(" ")}`);
  }
}

/** Throws an error for values that are lost or changed when a state is copied to a page. */
function checkPlain(value: unknown, path: string): void {
  if (typeof value === "function" || typeof value === "symbol") throw new Error(`${path} can't be sent to a page.`);
  if (typeof value !== "object" || value === null || value instanceof Uint8Array) return;
  const isPlain = Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype;
  if (!isPlain) throw new Error(`${path} is no plain value.`);
  for (const [name, each] of Object.entries(value)) checkPlain(each, `${path}.${name}`);
}

/** Finds fields of a state that say that work is still running. */
function underWay(value: unknown, path: string): readonly string[] {
  if (typeof value !== "object" || value === null) return [];
  return Object.entries(value).flatMap(([name, each]) =>
    UNDER_WAY.test(name) && (each === true || String(each).endsWith("…"))
      ? [`${path}.${name} stays.`]
      : underWay(each, `${path}.${name}`),
  );
}

/** Intents that close everything open over the panel, like Escape in the page. */
function closing({ handOffReview }: PanelState): readonly Sent[] {
  const closes = INTENTS.panel.filter(({ name, parameters }) => name.startsWith("close") && parameters.length === 0);
  return [
    ...["finishTour", "paletteClose", ...closes.map(({ name }) => name)].map(name => ({ name, args: [] })),
    { name: "handOffReviewClosed", args: [handOffReview?.serial] },
  ];
}
