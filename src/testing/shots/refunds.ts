import type { Page } from "playwright-core";
import { REFUND_STATES } from "../pages/refundStates";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { withOwnTheme, wornWith } from "../themes";

type Name = keyof typeof REFUND_STATES;

const intoSight = (page: Page) =>
  page.locator(".refunds").evaluate(refunds => refunds.closest("section")?.scrollIntoView({ block: "start" }));

function section(name: Name, viewport = SMALLEST): Shot {
  const size = viewport === SMALLEST ? "-small" : "";
  return { name: `refunds-${name}${size}`, state: REFUND_STATES[name], viewport, prepare: intoSight };
}

const TALL = { width: 720, height: 1400 };

export const SHOTS: readonly Shot[] = [
  ...[SMALLEST, NORMAL].map(viewport => ({
    name: `refunds-scrolled${viewport === SMALLEST ? "-small" : ""}`,
    state: {
      ...REFUND_STATES.longLines(),
      ...wornWith(withOwnTheme({ wallpaper: "gradient", gradientShift: 60, panelOpacity: 0.75, glass: true })),
    },
    viewport,
    prepare: (page: Page) => page.locator(".refund-lines li").nth(5).locator("input").nth(2).focus(),
  })),
  ...(["longLines", "handBackNow", "split"] as const).map(name => ({
    ...section(name),
    name: `refunds-${name}-large-text-small`,
    viewport: name === "split" ? TALL : SMALLEST,
    state: { ...REFUND_STATES[name](), ...LARGE_TEXT },
  })),
  ...(Object.keys(REFUND_STATES) as Name[]).flatMap(name => [
    section(name),
    section(name, NORMAL),
    { ...section(name), name: `refunds-${name}-tall`, viewport: TALL },
  ]),
];
