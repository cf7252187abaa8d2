/*
 * Plays through ChatGPT control on a simulated stage, using the tray, the windows and the focus as
 * a user would. The first test follows the panel from turning control on to signing out, and the
 * second tries to turn it on in a preview.
 */
import { expect, test } from "vitest";
import { Stage } from "../../testing/computer/stage";

test("while ChatGPT control is on the panel stays up beside other programs, and signing out ends that", async () => {
  const stage = new Stage({ isSignedIn: true });
  const { panel } = stage;
  stage.chooseInTray("Talk to Tessan from your phone…");
  expect([stage.chatGPT.isVisible, panel.isVisible]).toEqual([true, false]);
  stage.chatGPT.send("startChatGPT");
  stage.chooseInTray("Search items…");
  // Focus leaves the app here. The panel stays only because control is on: the same step at the
  // end of the test, after signing out, hides it.
  stage.focus(null);
  expect([panel.isVisible, (await panel.state()).chatGPT?.isConnecting]).toEqual([true, true]);

  stage.chooseInTray("Settings…");
  expect(panel.isVisible, "it would lie over the other window").toBe(false);
  stage.settings.send("disconnect");
  expect((await panel.state()).chatGPT).toBeNull();
  expect((await stage.chatGPT.state()).problem).toContain("signed out of the Plandrel");
  stage.chooseInTray("Search items…");
  stage.focus(null);
  expect(panel.isVisible).toBe(false);
});

test("a preview has no ChatGPT control to turn on", async () => {
  const stage = new Stage({ preview: "12" });
  stage.chooseInTray("Talk to Tessan from your phone…");
  stage.chatGPT.send("startChatGPT");
  expect(await stage.chatGPT.state()).toMatchObject({ isOn: false, problem: null });
});
