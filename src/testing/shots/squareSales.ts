import type { Page } from "playwright-core";
import { SQUARE_SALE_STATES } from "../pages/squareSaleStates";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";

type Name = keyof typeof SQUARE_SALE_STATES;

function shot(name: Name, viewport = SMALLEST): Shot {
  const size = viewport === SMALLEST ? "-small" : "";
  return { name: `square-sales-${name}${size}`, state: SQUARE_SALE_STATES[name], viewport };
}

const form = (button: string) => (page: Page) => page.getByRole("button", { name: button }).first().press("Enter");

export const SHOTS: readonly Shot[] = [
  ...(["sales", "claim", "review"] as const).map(name => shot(name, NORMAL)),
  ...(Object.keys(SQUARE_SALE_STATES) as Name[]).map(name => shot(name)),
  { ...shot("review"), name: "square-sales-form-small", prepare: form("Close checkout") },
  {
    ...shot("longestClaim"),
    name: "square-sales-longestClaim-large-text-small",
    state: () => ({ ...SQUARE_SALE_STATES.longestClaim(), ...LARGE_TEXT }),
  },
  {
    ...shot("longest"),
    name: "square-sales-longest-form-large-text-small",
    state: () => ({ ...SQUARE_SALE_STATES.longest(), ...LARGE_TEXT }),
    prepare: form("Close checkout"),
  },
  {
    ...shot("section"),
    name: "square-sales-section-in-sight-small",
    prepare: page => page.getByRole("button", { name: "Claim Square sale…" }).scrollIntoViewIfNeeded(),
  },
  { ...shot("longest"), name: "square-sales-longest-form-small", prepare: form("Settled by hand") },
];
