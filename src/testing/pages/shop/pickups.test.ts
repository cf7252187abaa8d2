import { expect, test } from "vitest";
import { pickupCounter } from "../../people/pickupCounter";
import { pickupAnswer } from "../../records/pickups";
import { READ_PICKUPS } from "../../service/shop/pickups";
import { WINDOWS } from "../../shot";
import { PICKUP_STATES } from "../../states/pickupStates";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { aim, missed } from "../look/standing";
import { pagesForTests } from "../pagesForTests";
import { focused, openComposer, press } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = pagesForTests();

async function opened() {
  const rows = Array.from({ length: 12 }, (_, place) =>
    pickupAnswer({ salesorderId: `${501 + place}`, salesorderNumber: `SO-${501 + place}` }),
  );
  const at = await pickupCounter(rows);
  const page = await openComposer(pages, at);
  /** Sends the pressed actions, and shows their results. */
  const land = async () => {
    await page.answer();
    await at.atRest();
    await page.answer();
  };
  return { ...at, ...page, land };
}

test("a pickup is handed over by keyboard alone, which stays with it wherever it moves", async () => {
  const { page, answer, land, asked } = await opened();
  await press(page, "Tab Tab Tab");
  expect(await focused(page)).toBe("SO-501 Mark picked up");
  await press(page, "Enter");
  await answer();
  await press(page, "Enter");
  await land();
  expect(await asked()).toEqual(["pickupAction"]);
  await page.getByRole("status").getByText("SO-501, Ann Smith: Picked up").waitFor();
  const row = page.locator("li:focus");
  expect(await row.getAttribute("aria-label")).toBe("SO-501, Ann Smith");
  expect([await row.innerText(), await isInSight(row)]).toEqual([expect.stringMatching(/^SO-501\s+Picked up/), true]);
  await press(page, "Tab");
  expect(await focused(page)).toBe("SO-501 Undo picked up");
});

test("whatever comes of an action, no other button gets under the pointer", async () => {
  const { page, land } = await opened();
  for (const action of ["Mark picked up", "Undo picked up", "Mark picked up", "Fulfill now"]) {
    await aim(page);
    await page.getByRole("button", { name: action }).first().click();
    await land();
    expect(await missed(page)).toContain(`${action} → nothing`);
  }
  expect(await page.locator(".pickup").first().innerText()).toMatch(/^SO-501\s+Fulfilled/);
});

test("news wait until no hand is over the rows", async () => {
  const { app, page, answer, land, pickups, until, row, service } = await opened();
  await page.getByRole("button", { name: "Mark picked up" }).nth(1).hover();
  await answer();
  await aim(page);
  pickups.change("501", { salesorderNumber: "SO-999", shipmentDate: "2099-01-05" });
  const reads = service.askedOf(READ_PICKUPS).length;
  app.tick();
  await until(() => service.askedOf(READ_PICKUPS).length > reads);
  await land();
  expect([await missed(page), row("501")?.number]).toEqual([[], "SO-501"]);
  await page.mouse.move(1, 1);
  await answer();
  await until(() => row("501")?.number === "SO-999");
});

test("the rows show what colleagues do though the mouse was left there, and its next press is for none that came meanwhile", async () => {
  const { app, page, answer, land, pickups, until, row } = await opened();
  await page.clock.install();
  await page.getByRole("button", { name: "Mark picked up" }).nth(1).hover();
  await answer();
  const hand = await page.getByRole("button", { name: "Mark picked up" }).nth(1).boundingBox();
  app.tick();
  pickups.all = pickups.all.filter(({ salesorderId }) => salesorderId !== "502");
  await page.clock.runFor(5_000);
  await answer();
  app.tick();
  await until(() => row("502") === undefined);
  await land();
  await page.clock.runFor(5_000);
  expect(hand).toEqual(await page.getByRole("button", { name: "Mark picked up" }).nth(1).boundingBox());
  for (const [state, told] of [
    ["scheduled", 1],
    ["picked_up", 0],
  ]) {
    await page.mouse.down();
    await page.mouse.up();
    const note = page.getByText("That was too quick to count.").and(page.locator("p:popover-open"));
    expect(await note.count()).toBe(told);
    await land();
    expect(row("503")?.state).toBe(state);
  }
});

test("nobody releases a colleague's hold that has just come where Mark picked up was", async () => {
  const { app, page, land, pickups, until, row } = await opened();
  /** Moves the mouse off the rows, so that they can show new data. */
  const leave = async () => {
    await page.mouse.move(1, 1);
    await land();
  };
  await page.evaluate(
    time => {
      performance.now = () => time;
    },
    await page.evaluate(() => performance.now()),
  );
  pickups.change("501", { state: "held", holdReason: "Balance due" });
  app.tick();
  await until(() => row("501")?.state === "held");
  await land();
  const release = page.getByRole("button", { name: "Release hold" });
  await release.click();
  await land();
  expect(pickups.find("501")?.state).toBe("held");
  await leave();
  pickups.change("504", { customerName: "Cy Young" });
  app.tick();
  await until(() => row("504")?.customer === "Cy Young");
  await land();
  await release.click(); // A change in another row doesn't end this button's short lock.
  await land();
  expect(pickups.find("501")?.state).toBe("held");
  await page.evaluate(
    time => {
      performance.now = () => time + 1_000;
    },
    await page.evaluate(() => performance.now()),
  );
  await release.click();
  await land();
  expect(pickups.find("501")?.state).toBe("scheduled");

  await leave();
  pickups.change("503", { customerName: "Bob Lee" });
  app.tick();
  await until(() => row("503")?.customer === "Bob Lee");
  await land();
  await page.getByRole("button", { name: "Mark picked up" }).nth(1).click(); // Not locked, because this row hasn't changed.
  await land();
  expect(pickups.find("502")?.state).toBe("picked_up");
});

test("whoever is at a pickup hears what a colleague has made of it, and nothing of the others", async () => {
  const { app, page, land, pickups, until, row } = await opened();
  await page.getByRole("button", { name: "Mark picked up" }).first().focus();
  const heard = await listen(page);
  pickups.change("502", { state: "picked_up" });
  pickups.change("501", { state: "held", holdReason: "Balance due" });
  app.tick();
  await until(() => row("501")?.state === "held");
  await land();
  await expect.poll(async () => (await heard()).join(" ")).toContain("SO-501, Ann Smith: Hold: Balance due.");
  expect((await heard()).join(" ")).not.toContain("SO-502");
});

test("a hold asks for its reason, and leaves the keyboard with its pickup", async () => {
  const { page, land, asked, pickups } = await opened();
  const dialog = page.getByRole("dialog", { name: "Hold SO-501" });
  const yes = dialog.getByRole("button", { name: "Hold" });
  await page.getByRole("button", { name: "Hold…" }).first().press("Enter");
  expect(await focused(page)).toBe("Hold reason");
  for (const typed of ["   ", "Balance\tdue"]) {
    await dialog.getByRole("textbox").fill(typed);
    await press(page, "Enter");
    expect(await yes.isDisabled()).toBe(true);
  }
  await press(page, "Escape Escape");
  expect([await dialog.count(), await focused(page), await asked()]).toEqual([0, "SO-501 Hold…", []]);
  await press(page, "Enter");
  await page.keyboard.type("Balance due");
  await press(page, "Enter");
  await land();
  expect(pickups.find("501")).toMatchObject({ state: "held", holdReason: "Balance due" });
  await press(page, "Tab");
  expect(await focused(page)).toBe("SO-501 Release hold");
  await press(page, "Escape");
  expect(await asked()).toEqual(["pickupAction", "closePickups"]);
});

test.each(WINDOWS)("with $what each state of the sheet is whole and accessible", async ({ worn, ...options }) => {
  const { page, push } = await pages.open("panel", await PICKUP_STATES.none(), options);
  for (const name of ["every", "busy", "old", "demo", "signedOut"] as const) {
    await push({ ...(await PICKUP_STATES[name]()), ...worn });
    expect([await spilling(page), await barriers(page)], name).toEqual([[], []]);
  }
});
