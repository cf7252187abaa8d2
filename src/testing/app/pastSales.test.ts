/*
 * Walks through the lists of web orders and past sales in the demo by keyboard, and checks where
 * the focus lands after each step. Both lists are opened by name from the palette, and the focus
 * must be back in the panel's search when each is left.
 */
import { test } from "vitest";
import { startApp } from "./app";
import { person } from "./person";

test("past sales and web orders are reached by keyboard, and leave it to the panel", async () => {
  const { keyboard, panel, shows } = person(await startApp());
  // Waits for the palette's input to have the focus before typing, or the name could end up in the
  // search field.
  const openList = async (name: string) => {
    await keyboard.press("Control+KeyK");
    await (await panel()).locator(".palette input:focus").waitFor();
    await keyboard.type(name);
    await keyboard.press("Enter");
    return (await panel()).getByRole("dialog", { name });
  };
  const searchHasFocus = async () => (await panel()).locator(".search-field:focus").waitFor();
  await (await panel()).getByRole("button", { name: "Try the demo" }).click();
  await shows("Demo · Fictional products");

  const orders = await openList("Shopify orders");
  await orders.locator(":focus", { hasText: "#2003" }).waitFor();
  await keyboard.press("ArrowDown");
  await keyboard.press("Enter");
  await shows("Refunds made in Shopify admin");
  await keyboard.press("Escape");
  // The first Escape returns to the row that was opened, #2002, and only the second leaves the
  // list.
  await (await panel()).locator(":focus", { hasText: "#2002" }).waitFor();
  await keyboard.press("Escape");
  await searchHasFocus();

  const history = await openList("Sales history");
  await history.getByRole("textbox", { name: "Customer or document number" }).and(history.locator(":focus")).waitFor();
  // The added word makes the filter match nothing, while "demo-7" alone finds QT-003 below.
  await keyboard.type("receipt demo-7");
  await keyboard.press("Enter");
  await shows("Nothing matches these filters.");
  await keyboard.press("Control+KeyA");
  await keyboard.type("demo-7");
  await keyboard.press("Enter");
  await history.getByRole("button", { name: "QT-003" }).waitFor();
  await keyboard.press("ArrowDown");
  await keyboard.press("Enter");
  await searchHasFocus();
  await (await panel()).locator(".detail h2", { hasText: /^QT-003$/ }).waitFor();
});
