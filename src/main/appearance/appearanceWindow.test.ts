/*
 * Runs the Appearance window inside a whole app on a `Stage`, and works it through the tray, keys
 * and messages of its page. The tests follow a draft through closing, through the end of the app
 * and into its next start, and check which windows lead to this one. Message boxes stay open until
 * a test closes them with a button's position, so a test can act while a question is waiting.
 */
import { expect, test, vi } from "vitest";
import { AppearanceSync } from "../../app/appearance/appearanceSync";
import { IF_GONE } from "../../core/bridge/pageBridge";
import { Stage } from "../../testing/computer/stage";

test("closing the window asks once, in a box of its own, what becomes of a theme's changes", async () => {
  const stage = new Stage();
  stage.chooseInTray("Appearance…");
  const { appearance, boxes } = stage;
  appearance.send("customize", null);
  appearance.send("edit", "name", "Walnut");
  appearance.pressWithCtrl("KeyW");
  // A second attempt to close while the box of the first is still open. It must not open another
  // box.
  appearance.events.closing();
  expect(boxes.map(({ message, owner }) => [message, owner])).toEqual([["Save your changes to “Walnut”?", appearance]]);
  // 2 is “Cancel”, so the window stays with its draft. Closing again then opens a new box, whose 0
  // is “Save”.
  await boxes[0]?.close(2);
  expect([appearance.isVisible, (await appearance.state()).editor?.name]).toEqual([true, "Walnut"]);

  appearance.events.closing();
  await boxes[1]?.close(0);
  expect(appearance.isVisible).toBe(false);
  stage.chooseInTray("Appearance…");
  expect(await appearance.state()).toMatchObject({ activeName: "Walnut", editor: null });
});

test("a colour in a field that nobody has left yet is a change too", async () => {
  const stage = new Stage();
  stage.chooseInTray("Appearance…");
  const { appearance, boxes } = stage;
  appearance.send("customize", null);
  // The edit comes wrapped in an IF_GONE message, not as an intent of its own. It has to count as
  // a change by the time the window closes.
  appearance.events.message({ kind: "intent", name: IF_GONE, args: [["setColor", "light", "accent", "#c35"]] });
  appearance.pressWithCtrl("KeyW");
  expect(boxes.map(({ message }) => message)).toEqual([expect.stringMatching(/^Save your changes/)]);
  await boxes[0]?.close(2);
  // Each digit of the short form is doubled: “#c35” becomes “#cc3355”. The edit is still in the
  // draft after “Cancel”.
  expect((await appearance.state()).editor?.seed).toBe("#cc3355");
});

test.each(["ended", "sessionEnding"] as const)(
  "a theme's changes outlast the app's end (%s) until they are given up",
  async end => {
    const stage = new Stage();
    stage.chooseInTray("Appearance…");
    stage.appearance.send("customize", null);
    stage.appearance.send("edit", "name", "Walnut");
    stage.shell[end]();
    // A second stage on the same data folder acts as the next start of the app.
    const next = new Stage({ dataFolder: stage.dataFolder });
    next.chooseInTray("Appearance…");
    expect((await next.appearance.state()).editor).toMatchObject({ name: "Walnut", isUnsaved: true });
    next.appearance.send("discardDraft");
    // Ending this one too shows that a discarded draft is gone from the folder and doesn't come
    // back at the third start.
    next.shell.ended();
    const last = new Stage({ dataFolder: stage.dataFolder });
    last.chooseInTray("Appearance…");
    expect((await last.appearance.state()).editor).toBeNull();
  },
);

test("Settings and the palette lead there, in place of the panel", async () => {
  const stage = new Stage();
  const { panel } = stage;
  stage.chooseInTray("Settings…");
  stage.settings.send("openAppearance");
  expect(stage.appearance.isVisible).toBe(true);
  stage.appearance.pressWithCtrl("KeyW");
  // Closing waits for a promise even when there is nothing to ask, so the window isn't hidden at
  // once.
  await expect.poll(() => stage.appearance.isVisible).toBe(false);
  stage.chooseInTray("Command palette…");
  panel.send("paletteRun", "appearance.open");
  expect([stage.appearance.isVisible, panel.isVisible]).toEqual([true, false]);
});

test("whichever window comes forward, the account is asked for a newer look", () => {
  // Set on the prototype before the stage is made, so that it also catches calls of the instance
  // that the app creates.
  const check = vi.spyOn(AppearanceSync.prototype, "check");
  const stage = new Stage();
  for (const title of ["Settings…", "Search items…", "Quorvel Tessan Help", "Appearance…"]) {
    // Forgets the calls for earlier windows, so that each window has to cause a check itself.
    check.mockClear();
    stage.chooseInTray(title);
    expect(check, title).toHaveBeenCalled();
  }
});
