import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST, settingsShots } from "../shot";
import { NEW_CUSTOMERS } from "../states/newCustomerStates";
import { QUOTES } from "../states/quoteStates";
import { signedIn } from "../states/settingsStates";

const scrollingTo = (selector: string) => (page: Page) => page.locator(selector).evaluate(box => box.scrollIntoView());
const toTax = scrollingTo(".total-row:has(.segmented)");
const toDetails = scrollingTo(".picture-details");

export const SHOTS: readonly Shot[] = [
  ...(["ready", "pictureOnly", "pictureErrors"] as const).flatMap(name => [
    { name: `details-${name}`, state: QUOTES[name], viewport: NORMAL, prepare: toTax },
    { name: `details-${name}-small`, state: QUOTES[name], viewport: SMALLEST, prepare: toDetails },
  ]),
  { name: "details-offered", state: NEW_CUSTOMERS.walkIn, viewport: SMALLEST, prepare: toDetails },
  { name: "details-tax-small", state: QUOTES.pictureOnly, viewport: SMALLEST, prepare: toTax },
  ...Object.entries({ tax: toTax, fields: toDetails }).map(([name, prepare]) => ({
    name: `details-large-text-${name}`,
    state: async () => ({ ...(await QUOTES.pictureOnly()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare,
  })),
  ...settingsShots("details", signedIn).map(shot => ({ ...shot, prepare: scrollingTo("fieldset:has(textarea)") })),
];
