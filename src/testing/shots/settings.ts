/*
 * Pictures Settings in its sign-in states, with defaults, and with differing looks.
 * `settingsShots` makes the shots of a state that share the usual sizes, while single entries use
 * tall windows of 600 pixels' width to show more of the page at once. These states are plain
 * values, so `LARGE_TEXT` can be spread into one without awaiting it.
 */
import type { Page } from "playwright-core";
import { LARGE_TEXT, type Shot, settingsShots } from "../shot";
import {
  demoDefaults,
  differingLooks,
  refusedByWindows,
  signedIn,
  signedOut,
  signingIn,
  troubled,
  troubledDefaults,
  withDefaults,
} from "../states/settingsStates";

/**
 * Presses each button whose name starts with Details.
 */
async function openDetails(page: Page): Promise<void> {
  // `all` doesn't wait, so the buttons must be there already. Each locator it returns is looked up
  // again by its position when clicked, so a pressed button must keep a matching name or the later
  // positions would shift.
  for (const details of await page.getByRole("button", { name: /^Details/ }).all()) await details.click();
}

export const SHOTS: readonly Shot[] = [
  ...settingsShots("signed-out", signedOut),
  ...settingsShots("signed-out-large-text", { ...signedOut, ...LARGE_TEXT }),
  { name: "settings-explained", state: signedOut, viewport: { width: 600, height: 3400 }, prepare: openDetails },
  ...settingsShots("signing-in", signingIn),
  ...settingsShots("signed-in", signedIn),
  ...settingsShots("troubled", troubled),
  ...settingsShots("defaults", withDefaults),
  ...settingsShots("defaults-demo", demoDefaults),
  ...settingsShots("defaults-troubled", troubledDefaults),
  { name: "settings-looks-differ", state: differingLooks, viewport: { width: 600, height: 2400 } },
  { name: "settings-assistants", state: signedIn, viewport: { width: 600, height: 2600 } },
  { name: "settings-preferences", state: refusedByWindows, viewport: { width: 600, height: 1900 } },
];
