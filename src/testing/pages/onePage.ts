import { afterAll, afterEach } from "vitest";
import { IF_GONE } from "../../core/bridge/pageBridge";
import { deepEqual } from "../../core/values/equal";
import { NORMAL } from "../shot";
import type { OpenOptions, OpenPage, Pages } from "./pages";
import { pagesForTests } from "./pagesForTests";

type Surroundings = Pick<OpenOptions, "bypassCSP">;

/**
 * Reuses one panel page for all tests of a file, which takes a third of the time. Empties the page after each test.
 * Tests that change more of the page, such as a route, a function or the clock, need `pagesForTests`.
 */
export function onePageForTests(surroundings: Surroundings = {}): Pick<Pages, "open"> {
  const pages = pagesForTests();
  let panel: Promise<ReusedPanel> | null = null;
  let isTaken = false;
  const onCrash = () => {
    panel = null;
  };
  const close = async () => {
    await (await panel)?.page.close();
    panel = null;
  };
  afterEach(async () => {
    if (!isTaken) return;
    isTaken = false;
    if (!(await (await panel)?.empty())) await close();
  });
  afterAll(close);
  return {
    async open(name, state, options = {}) {
      const { viewport, colorScheme, reducedMotion, answer, ...fixed } = options;
      if (isTaken || name !== "panel" || !state || !deepEqual(fixed, surroundings)) {
        return pages.open(name, state, options);
      }
      isTaken = true;
      panel ??= ReusedPanel.open(pages, { ...surroundings, onCrash });
      return (await panel).show(state, options);
    },
  };
}

class ReusedPanel {
  private answer: NonNullable<OpenOptions["answer"]> = () => null;
  /** Number of intents that the page sent in earlier tests. */
  private sent = 0;
  /** True once the page has had a theme, which can't be removed. */
  private hasTheme = false;
  private media: object = {};
  private readonly held = new Set<string>();

  private constructor(private readonly opened: OpenPage) {
    const { keyboard } = this.page;
    const down = keyboard.down.bind(keyboard);
    keyboard.down = key => {
      this.held.add(key);
      return down(key);
    };
  }

  static async open(pages: Pick<Pages, "open">, options: OpenOptions): Promise<ReusedPanel> {
    const answer: OpenOptions["answer"] = (...asked) => panel.answer(...asked);
    const panel = new ReusedPanel(await pages.open("panel", undefined, { ...options, answer, stays: true }));
    return panel;
  }

  get page() {
    return this.opened.page;
  }

  async show(state: unknown, options: OpenOptions): Promise<OpenPage> {
    const { viewport = NORMAL, colorScheme = "light", reducedMotion = "reduce", answer = () => null } = options;
    this.answer = answer;
    if (!deepEqual(this.page.viewportSize(), viewport)) await this.page.setViewportSize(viewport);
    const media = { colorScheme, reducedMotion };
    if (!deepEqual(this.media, media)) await this.page.emulateMedia(media);
    this.media = media;
    const push: OpenPage["push"] = (...states) => this.opened.push(...states.map(next => this.counted(next as object)));
    await push(state);
    return { ...this.opened, push };
  }

  /** Adds the intents of earlier tests to `answered`, because the page counts all that it has ever sent. */
  private counted(state: { readonly answered?: number; readonly theme?: unknown }): object {
    this.hasTheme ||= state.theme !== undefined;
    return state.answered === undefined ? state : { ...state, answered: state.answered + this.sent };
  }

  /** Empties the page after a test. Returns false if the page can't be reused. */
  async empty(): Promise<boolean> {
    if (this.hasTheme) return false;
    for (const key of this.held) await this.page.keyboard.up(key);
    this.held.clear();
    await this.page.mouse.move(0, 0);
    await this.opened.push({ window: "none" });
    this.sent += await this.page.evaluate(ifGone => {
      const sent = test.messages.filter(({ kind, name }) => kind === "intent" && name !== ifGone).length;
      test.messages.length = 0;
      return sent;
    }, IF_GONE);
    return true;
  }
}

/** Functions that `pages.open` adds to the page for tests. */
declare const test: { readonly messages: { readonly kind: string; readonly name?: string }[] };
