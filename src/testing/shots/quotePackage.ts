/*
 * Pictures the package sheet in every state of `PACKAGES` at two sizes, then adds shots that need
 * a key press, scrolling, large text or a taller window. The states are functions that return
 * promises, so a shot either passes one on or wraps it to change its result. `prepare` runs on the
 * opened page and brings it to the moment to be pictured.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { PACKAGES, packageOfQuote } from "../states/packageStates";

/**
 * Scrolls the sheet's own scroller, not the window. The browser stops at the furthest possible
 * offset, so passing the full `scrollHeight` reaches the end.
 */
const scrollDown = (page: Page) =>
  page.locator(".package-sheet .scroller").evaluate(body => body.scrollTo({ top: body.scrollHeight }));
const pressEscape = (page: Page) => page.keyboard.press("Escape");
/**
 * Scrolls only if the payment part isn't fully visible yet, so a tall enough window keeps its
 * position.
 */
const intoSight = (page: Page) => page.locator(".square-payment").scrollIntoViewIfNeeded();

export const SHOTS: readonly Shot[] = [
  ...Object.entries(PACKAGES).flatMap(([name, state]) => [
    { name: `package-${name}`, state, viewport: NORMAL },
    { name: `package-${name}-small`, state, viewport: SMALLEST },
  ]),
  { name: "package-leaving", state: PACKAGES.deducted, viewport: NORMAL, prepare: pressEscape },
  { name: "package-leaving-small", state: PACKAGES.deducted, viewport: SMALLEST, prepare: pressEscape },
  {
    name: "package-leaving-large-text-small",
    // Awaits the state first, because spreading the promise itself would copy none of its fields.
    // `LARGE_TEXT` comes last so that its settings win.
    state: async () => ({ ...(await PACKAGES.deducted()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: pressEscape,
  },
  { name: "package-whole", state: PACKAGES.deducted, viewport: { width: 940, height: 1100 } },
  ...(["deducted", "long"] as const).flatMap(name => [
    { name: `package-${name}-end`, state: PACKAGES[name], viewport: NORMAL, prepare: scrollDown },
    {
      name: `package-${name}-large-text-small`,
      // `name` is `deducted` or `long`. `as const` on the list keeps these as exact keys, which
      // indexing `PACKAGES` needs.
      state: async () => ({ ...(await PACKAGES[name]()), ...LARGE_TEXT }),
      viewport: SMALLEST,
      prepare: scrollDown,
    },
  ]),
  { name: "package-of-quote", state: packageOfQuote, viewport: NORMAL, prepare: intoSight },
  { name: "package-of-quote-small", state: packageOfQuote, viewport: SMALLEST, prepare: intoSight },
];
