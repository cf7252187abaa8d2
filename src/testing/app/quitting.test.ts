/*
 * Checks when quitting asks about unsaved work, and what the question names. quitting presses Quit
 * in the app's menu and finds the question; inDemo adds a started demo and a way to open lists
 * from the palette. Where the app may either end or ask, a test races its exit against the
 * question, so that the wrong outcome fails at once instead of running into a timeout. Each test
 * starts an app of its own, because quitting can end it.
 */
import { expect, test } from "vitest";
import { startService } from "../service/service";
import { type RunningApp, startApp } from "./app";
import { person } from "./person";

function quitting({ screen }: RunningApp) {
  // Found by its text, since other dialogs, such as an open list, can be on the screen at the same
  // time.
  return {
    question: screen.getByRole("dialog").filter({ hasText: "You would lose:" }),
    async quit() {
      await screen.getByRole("button", { name: "Quorvel Tessan", exact: true }).click();
      await screen.getByRole("menuitem", { name: "Quit Quorvel Tessan" }).click();
    },
  };
}

async function inDemo() {
  const app = await startApp();
  const at = person(app);
  const { keyboard, panel, shows } = at;
  await (await panel()).getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");
  return {
    ...{ ...at, ...quitting(app), app },
    // Opens a list by its name in the palette. The returned dialog is only a locator, so the
    // caller still has to wait for something in it before typing.
    async openList(name: string) {
      await keyboard.press("Control+KeyK");
      // Without this wait, the first letters of the name could go to whatever had the focus
      // before.
      await (await panel()).locator(".palette input:focus").waitFor();
      await keyboard.type(name);
      await keyboard.press("Enter");
      return (await panel()).getByRole("dialog", { name });
    },
  };
}

test("whoever has looked for a past sale quits without a question", async () => {
  const { app, keyboard, openList, quit, question } = await inDemo();
  const history = await openList("Sales history");
  await history.getByRole("textbox", { name: "Customer or document number" }).and(history.locator(":focus")).waitFor();
  await keyboard.type("demo-7");
  await keyboard.press("Enter");
  await history.getByRole("button", { name: "QT-003" }).waitFor();
  await keyboard.press("Escape");
  await history.waitFor({ state: "detached" });
  await quit();
  // If the question does come up, its text wins the race, and the failed comparison with 0 shows
  // what the app believed would be lost.
  const asked = question.waitFor().then(() => question.innerText());
  expect(await Promise.race([app.ended, asked])).toBe(0);
});

test("a reason that is being typed is named so that people can read it", async () => {
  const { keyboard, panel, openList, quit, question } = await inDemo();
  const pickups = await openList("Pickups");
  await pickups.getByRole("button", { name: /^Hold/ }).first().click();
  await (await panel()).getByLabel("Hold reason").waitFor();
  await keyboard.type("Balance due");
  await quit();
  await question.waitFor();
  const text = await question.innerText();
  expect(text).toContain("the reason to hold a pickup");
});

test("whoever goes on under the question, and presses Quit again, is told of what they have done since", async () => {
  const service = await startService();
  const app = await startApp({ signedIn: service });
  const { keyboard, panel, inMode, shows } = person(app);
  const { quit, question } = quitting(app);
  await inMode("items");
  await keyboard.press("Control+Alt+KeyV");
  const page = await panel();
  const list = page.getByLabel("Cabinet list", { exact: true });
  await list.waitFor();
  await keyboard.type("2 B24");
  await keyboard.press("Escape");
  // The typed list is closed but not used. It is what the first question is about.
  await list.waitFor({ state: "detached" });
  await keyboard.press("Escape");
  await quit();
  await question.waitFor();

  await keyboard.press("Alt+Space"); // Another customer interrupts, so the question stays open.
  await inMode("items");
  await keyboard.type("b15 white");
  await page.locator(".result[aria-selected=true]", { hasText: "B15" }).waitFor();
  await keyboard.press("Alt+Enter");
  await shows("B15_WS added · 1 in quote");
  await quit();
  await question.waitFor();
  // Agrees to the loss after a line was added to the quote. The earlier question came up when that
  // line didn't exist yet.
  await question.getByRole("button", { name: "Quit" }).click();
  const askedAgain = question
    .getByText("the quote with 1 line")
    .waitFor()
    .then(() => "asked again");
  // If this Quit ended the app, the exit code would win the race and the test would fail. It
  // passes only when the question names the new line first.
  expect(await Promise.race([app.ended, askedAgain])).toBe("asked again");
});
