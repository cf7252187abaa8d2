/*
 * Checks that an item's edit sheet keeps its text and focus when something interrupts it, and that
 * letters typed as it closes reach the search. Both tests take the shared app from `start`, which
 * puts it in the demo again with B30 selected in the search. `person` then supplies the keyboard
 * and the checks of focus.
 */
import { expect, test } from "vitest";
import { seen } from "../computer/seen";
import { oneAppForTests } from "./oneApp";
import { person } from "./person";

const start = oneAppForTests();

test("an editor keeps its words and the keyboard, whatever comes in front of it", async () => {
  const { app } = await start();
  const { keyboard, panel } = person(app);
  const { screen } = app;
  const isShown = () => screen.locator("[data-window=panel]").isVisible();
  await keyboard.press("Control+KeyE");
  const name = (await panel()).getByRole("dialog", { name: "Edit item" }).getByLabel("Name", { exact: true });
  // `and` matches just an element that fits both locators, so waiting for this proves that the
  // Name field itself has the focus.
  const focused = name.and((await panel()).locator(":focus"));
  await focused.waitFor();
  await name.fill("Base");

  await keyboard.press("Alt+Space");
  await expect.poll(isShown).toBe(false);
  await keyboard.press("Alt+Space");
  await app.inFront("panel");
  await focused.waitFor();
  // End moves the caret behind the text, so the letters extend "Base" to "Base cabinet" instead of
  // replacing it.
  await keyboard.press("End");
  await keyboard.type(" cabinet");

  await screen.getByRole("button", { name: "Quorvel Tessan", exact: true }).click();
  await screen.getByRole("menuitem", { name: "Square sales…" }).click();
  await screen.getByRole("dialog").getByText("Something is still open in Tessan").waitFor();
  await keyboard.press("Enter");
  await app.inFront("panel");
  await focused.waitFor();
  await keyboard.press("End");
  await keyboard.type(" B30");
  await expect.poll(() => name.inputValue()).toBe("Base cabinet B30");
  await keyboard.press("Escape");
  await seen(await panel(), "Not saved yet:").waitFor();
  // The Escape above left the sheet open with a notice. The same value at the end of the test
  // shows that these letters didn't get into the field.
  await keyboard.type("b15");
  await keyboard.press("F6");
  await keyboard.press("Enter");
  await expect.poll(() => name.inputValue()).toBe("Base cabinet B30");
});

test("letters typed right after the Escape of a sheet are for the search, also for that of another mode", async () => {
  const { app } = await start();
  const { keyboard, panel, inMode, typed } = person(app);
  const sheet = (await panel()).getByRole("dialog", { name: "Edit item" });
  // The empty lists stay with the items; the others switch mode straight after Escape, with no
  // wait between the keys.
  for (const keys of [[], ["Control+Digit6"], [], ["Control+Digit2"], [], ["Control+Digit4"]]) {
    await keyboard.press("Control+Digit1");
    await inMode("items");
    await keyboard.press("Control+KeyE");
    await sheet.locator("input:focus").waitFor();
    for (const key of ["Escape", ...keys]) await keyboard.press(key);
    await keyboard.type("b30-001");
    await sheet.waitFor({ state: "detached" });
    await expect.poll(typed).toBe("b30-001");
    await keyboard.press("Control+KeyA");
    await keyboard.press("Backspace");
  }
});
