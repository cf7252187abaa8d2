/*
 * Pictures the refunds section of a quote in every state of `REFUND_STATES` at the smallest size,
 * and chosen states again in a normal or tall window, in large text, with a question opened, or
 * scrolled under a see-through theme. `section` builds the basic shot, and the special shots
 * spread it and replace its `state` or `prepare`. A replaced `prepare` no longer runs `intoSight`.
 */
import type { Page } from "playwright-core";
import { withOwnTheme, wornWith } from "../records/themes";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { REFUND_STATES } from "../states/refundStates";

type Name = keyof typeof REFUND_STATES;

/**
 * `Object.keys` returns plain strings, so the cast restores the exact names that `section` and
 * `worn` take.
 */
const NAMES = Object.keys(REFUND_STATES) as readonly Name[];
const TALL = { width: 720, height: 1400 };
const SEE_THROUGH = wornWith(withOwnTheme({ wallpaper: "gradient", gradientShift: 60, panelOpacity: 0.75 }));

/**
 * Aligns the enclosing `section` element with the top of the view, so its heading is included.
 * Without such an element nothing scrolls.
 */
const intoSight = (page: Page) =>
  page.locator(".refunds").evaluate(refunds => refunds.closest("section")?.scrollIntoView({ block: "start" }));
/**
 * `nth` counts from 0, so this focuses the last input of the sixth line, and the browser scrolls
 * it into view. The state needs at least six lines.
 */
const toLine = (page: Page) => page.locator(".refund-lines li").nth(5).locator("input").last().focus();

/**
 * `kind` follows from the viewport unless given: `chosen` gives `refunds-chosen-small`, and with
 * `NORMAL` it gives `refunds-chosen`. Shots of other sizes or looks pass their own ending to keep
 * their names apart.
 */
function section(name: Name, viewport = SMALLEST, kind = viewport === SMALLEST ? "-small" : ""): Shot {
  return { name: `refunds-${name}${kind}`, state: REFUND_STATES[name], viewport, prepare: intoSight };
}

/**
 * Returns a function, not a state, so the state is built only when its shot is taken. `style` is
 * spread last and wins.
 */
const worn = (name: Name, style: object) => async () => ({ ...(await REFUND_STATES[name]()), ...style });

export const SHOTS: readonly Shot[] = [
  ...NAMES.map(name => section(name)),
  ...(["chosen", "longest", "handBackNow"] as const).map(name => section(name, NORMAL)),
  ...(["chosen", "withoutGoods", "splitAnew", "exchange", "longest", "inReview", "unanswered", "inDoubt"] as const).map(
    name => section(name, TALL, "-tall"),
  ),
  ...(["longest", "handBackNow"] as const).map(name => ({
    ...section(name, SMALLEST, "-large-text-small"),
    state: worn(name, LARGE_TEXT),
  })),
  ...[
    { name: "handBackNow", button: "Cash wasn't handed back…" },
    { name: "inReview", button: "Close in review…" },
  ].map(({ name, button }) => ({
    ...section(name as Name, SMALLEST, "-asked-small"),
    // Here `name` is the accessible name of the button, taken from `button`, and not the name of
    // the state.
    prepare: (page: Page) => page.getByRole("button", { name: button }).click(),
  })),
  { ...section("longest", SMALLEST, "-scrolled-small"), state: worn("longest", SEE_THROUGH), prepare: toLine },
];
