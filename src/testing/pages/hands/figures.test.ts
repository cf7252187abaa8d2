import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import type { PageShot, Shot } from "../../shot";
import { shotsNamed } from "../../shots";
import { PAYMENT_LINK_STATES } from "../../states/paymentLinkStates";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

/** Features without amounts to type. All others are tested. */
const WITHOUT_AMOUNTS =
  `appearance appearanceWindow catalog chatGPT checkout customerEdit customers designs desktop documents help
  messages palette panel pastSales pdf pickups settings squareSales themeEditor tour updates`.split(/\s+/);
/** Pictures of forms that open only after clicks in the page. */
const OPENED = ["refunds-inReview-asked-small", "sales-order-section-blocked1-small"];
/** Names of fields for amounts. */
const AMOUNT = /\b(quantity|amount|rate|price|charge|fee|discount|percent\w*|length|shipping|repaid|due now)\b/i;
/** Names of fields that look like amounts, but also accept letters: "10 ft 6½" and "QT-00401". */
const WITH_LETTERS = /length in inches|quote number/;

/** One picture for each state of a form. */
function formShots(): readonly PageShot[] {
  const others = new Set(shotsNamed(WITHOUT_AMOUNTS));
  const isForm = (shot: Shot): shot is PageShot => "state" in shot && !shot.page && !others.has(shot);
  const shots = shotsNamed([]).filter(isForm);
  const states = new Map(shots.map(shot => [shot.state, shot]));
  return [...states.values(), ...shots.filter(({ name }) => OPENED.includes(name))];
}

/** Reachable fields for amounts that no earlier form had, compared by name. */
async function newAmounts(
  page: Page,
  seen: Set<string>,
): Promise<readonly (readonly [name: string, field: Locator])[]> {
  const fields = page.locator("input:read-write:not([type=checkbox], [type=radio], [role=combobox])");
  const found = await fields.evaluateAll(
    (all, { known, amount }) =>
      all.flatMap((field, place) => {
        const name = field.ariaLabel?.split(/ (?:of|for|to) /)[0] ?? "";
        const isAmount = field.matches(".figure") || new RegExp(amount, "i").test(name);
        if (!isAmount || known.includes(name)) return [];
        field.scrollIntoView({ block: "center", behavior: "instant" });
        const { left, top, width, height } = field.getBoundingClientRect();
        if (document.elementFromPoint(left + width / 2, top + height / 2) !== field) return [];
        known.push(name);
        return [[name, place] as const];
      }),
    { known: [...seen], amount: AMOUNT.source },
  );
  return found.map(([name, place]) => {
    seen.add(name);
    return [name, fields.nth(place)] as const;
  });
}

/** Clicks behind the last digit, as if to add another. */
async function click(page: Page, field: Locator): Promise<void> {
  await field.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await field.boundingBox()) ?? expect.unreachable();
  await page.mouse.click(x + width - 9, y + height / 2);
}

async function type85(page: Page, field: Locator): Promise<string> {
  await page.keyboard.type("85");
  return field.inputValue();
}

test("whoever comes to an amount and types 85 has 85, by mouse and by keyboard, in every form, and touch keyboards show digits", async () => {
  const seen = new Set<string>();
  const { page, push } = await pages.open("panel", { window: "none" });
  for (const { state, prepare, name: shot } of formShots()) {
    await push({ window: "none" }, typeof state === "function" ? await state() : state);
    if (OPENED.includes(shot)) await prepare?.(page);
    for (const [name, field] of await newAmounts(page, seen)) {
      const keyboard = await field.getAttribute("inputmode");
      expect(keyboard, `${shot}: ${name}`).toBe(WITH_LETTERS.test(name) ? null : "decimal");
      for (const come of [() => click(page, field), () => field.focus()]) {
        await come();
        expect(await type85(page, field), `${shot}: ${name}`).toBe("85");
        await field.blur();
      }
    }
  }
  expect(seen.size).toBeGreaterThan(30);
  expect([...seen].join()).toMatch(/Repaid.*Shipping charge \(USD\)/);
});

test("a form that leads somebody to its amount takes their click there for the same, and the next one for a digit until Enter", async () => {
  const { page } = await pages.open("panel", await PAYMENT_LINK_STATES.form());
  const amount = page.getByRole("textbox", { name: "Amount (USD)" });
  await amount.focus();
  for (const text of ["85", "8585"]) {
    await click(page, amount);
    expect(await type85(page, amount)).toBe(text);
  }
  await amount.press("Enter");
  await click(page, amount);
  expect(await type85(page, amount)).toBe("85");
  await amount.press("Enter");
  expect(await type85(page, amount)).toBe("85");
});
