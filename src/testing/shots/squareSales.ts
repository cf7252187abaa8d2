/*
 * Pictures the list of Square sales, claims and reviews, mostly in the smallest window. `shot`
 * derives name and state from a key of `SQUARE_SALE_STATES`, and `inLargeText` builds on it. The
 * shots of forms start from the same states and open the form through a button, so they need names
 * of their own.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { SQUARE_SALE_STATES } from "../states/squareSaleStates";

type Name = keyof typeof SQUARE_SALE_STATES;

/**
 * With only a name this gives the small shot, such as `square-sales-claim-small`, while `NORMAL`
 * drops the ending. The lists below call it through an arrow function because `map` would
 * otherwise pass the index as `viewport`.
 */
function shot(name: Name, viewport = SMALLEST): Shot {
  const size = viewport === SMALLEST ? "-small" : "";
  return { name: `square-sales-${name}${size}`, state: SQUARE_SALE_STATES[name], viewport };
}

/**
 * Takes the smallest viewport from `shot` and replaces name and state. It has one parameter, so it
 * can be handed to `map` directly.
 */
function inLargeText(name: Name): Shot {
  const state = async () => ({ ...(await SQUARE_SALE_STATES[name]()), ...LARGE_TEXT });
  return { ...shot(name), name: `square-sales-${name}-large-text-small`, state };
}

/**
 * Returns a `prepare` function for the given button. Playwright matches a text name anywhere in
 * the accessible name, so several buttons may fit and `first` picks the earliest in the page.
 */
const press = (button: string) => (page: Page) => page.getByRole("button", { name: button }).first().press("Enter");
const sectionInSight = (page: Page) =>
  page.getByRole("button", { name: "Claim Square sale…" }).scrollIntoViewIfNeeded();

export const SHOTS: readonly Shot[] = [
  { ...shot("section"), prepare: sectionInSight },
  ...(["sales", "claim", "review"] as const).map(name => shot(name, NORMAL)),
  ...(["banner", "demo", "sales", "red", "reading", "none", "unread", "notSetUp"] as const).map(name => shot(name)),
  ...(["claim", "claiming", "tooMuch", "review", "resolved"] as const).map(name => shot(name)),
  ...(["heldSales", "heldClaim", "unlisted", "heldItems", "longSales", "longItems"] as const).map(name => shot(name)),
  ...(["red", "longSales", "longItems"] as const).map(inLargeText),
  { ...shot("review"), name: "square-sales-form-small", prepare: press("Already in Books") },
  {
    ...shot("review"),
    name: "square-sales-form-refused-small",
    // The first press opens the form, and only then is there a button to confirm it. Confirming at
    // once, with nothing filled in, brings up the refusal.
    prepare: async page => {
      await press("Already in Books")(page);
      await page.getByRole("button", { name: "Confirm: Already in Books" }).press("Enter");
    },
  },
  { ...shot("longItems"), name: "square-sales-long-form-small", prepare: press("Settled by hand") },
  { ...inLargeText("longItems"), name: "square-sales-long-form-large-text-small", prepare: press("Close checkout") },
];
