/*
 * Walks one open panel through the states of Combine quotes and checks each for accessibility
 * barriers, then reads the announcement that follows a changed amount.
 */
import { expect, test } from "vitest";
import { NORMAL } from "../../shot";
import { PACKAGES } from "../../states/packageStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

test("each state of Combine quotes is accessible, and a changed amount is told with what is due now", async () => {
  const options = { viewport: NORMAL, reducedMotion: "reduce" } as const;
  const { page, push } = await pages.open("panel", await PACKAGES.begun(), options);
  const { making, ...others } = PACKAGES; // Excluded, because all its controls are disabled for a moment.
  for (const [name, state] of await statesOf(others)) {
    await push(state);
    expect(await barriers(page), name).toEqual([]);
  }
  // The planned state goes first, so that the deducted one arrives as a change of amount. The text
  // is polled, as the status may be filled later than the push.
  await push(await PACKAGES.planned());
  await push(await PACKAGES.deducted());
  await expect.poll(() => page.getByRole("status").last().textContent()).toContain("Due now $1,440.00.");
});
