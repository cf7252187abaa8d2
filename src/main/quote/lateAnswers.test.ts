/*
 * Checks that a quote which finishes loading is shown to a user who waited, but not to one who has
 * typed in the meantime.
 */
import { expect, test } from "vitest";
import { Stage } from "../../testing/computer/stage";

test.each([
  { what: "waits for it", meanwhile: () => {}, isShown: true },
  { what: "types in any field", meanwhile: ({ panel }: Stage) => panel.events.typed(), isShown: false },
])("a quote that has loaded takes the place of what is shown: $isShown, for whoever $what", async each => {
  const stage = new Stage();
  const { panel } = stage;
  panel.send("tryDemo");
  panel.send("switchMode", "quotes");
  panel.send("addSelectedToQuote");
  // Runs before anything is awaited, so the typing directly follows the request that loads the
  // quote.
  each.meanwhile(stage);
  await panel.state();
  expect((await panel.state()).quote !== null).toBe(each.isShown);
});
