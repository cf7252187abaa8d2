import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { PanelState } from "../../../core/panel/panelView";
import type { SearchMode } from "../../../core/panel/searchMode";
import { seen } from "../../computer/seen";
import { company } from "../../service/company/company";
import { ASSISTANT } from "../../service/quote/assistant";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { EDITORS } from "../../states/editorStates";
import { MESSAGES, sentMessages } from "../../states/messageStates";
import { PACKAGES } from "../../states/packageStates";
import { PICKUP_STATES } from "../../states/pickupStates";
import { LivePanel } from "../livePanel";
import { aim, LateAnswers, missed } from "../look/standing";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

interface Case {
  readonly what: string;
  readonly state: () => Promise<PanelState>;
  readonly type?: (page: Page) => Promise<unknown>;
}

test.each<Case>([
  { what: "a foot full of buttons", state: PACKAGES.deducted },
  {
    what: "two buttons at the end",
    state: PICKUP_STATES.every,
    async type(page) {
      await page.getByRole("button", { name: "Hold…" }).first().press("Enter");
      await page.keyboard.type("Balance due");
    },
  },
])("what the first Escape says neither moves nor covers $what", async ({ state, type }) => {
  const { page } = await pages.open("panel", { ...(await state()), ...LARGE_TEXT }, { viewport: SMALLEST });
  await type?.(page);
  const row = page.getByRole("dialog").last().locator(".button-row").last();
  const places = async () => Promise.all((await row.getByRole("button").all()).map(button => button.boundingBox()));
  const before = await places();
  await page.keyboard.press("Escape");
  const text = await seen(page, "Press Esc again to drop your changes").boundingBox();
  const after = await places();
  expect(after).toEqual(before);
  expect(after.length).toBeGreaterThan(1);
  for (const button of after) {
    if (!button || !text) throw new Error("It isn't drawn.");
    const isBeside = text.x + text.width <= button.x || button.x + button.width <= text.x;
    const isAbove = text.y + text.height <= button.y;
    expect(isBeside || isAbove).toBe(true);
  }
});

test.each([
  { what: "An editor", state: EDITORS.quote, field: "Reference" },
  { what: "A message", state: MESSAGES.email, field: "Email address" },
])("$what that comes back by itself takes no key that was meant for something else", async ({ state, field }) => {
  const { page, push, intents } = await pages.open("panel", await sentMessages());
  await push({ ...(await state()), cameBack: true });
  await page.keyboard.type("b30");
  await page.keyboard.press("Control+Enter");
  expect(await intents()).toEqual([]);
  await page.getByLabel(field, { exact: true }).click();
  await page.keyboard.type("!");
  expect(await page.getByLabel(field, { exact: true }).inputValue()).toContain("!");
});

test("a list that comes late moves nothing that stands above it", async () => {
  const answers = new LateAnswers();
  const { app, page } = await LivePanel.open(pages, company(40), { transport: answers.transport });
  await page.setViewportSize(SMALLEST);
  app.search.search("", "invoices");
  await page.locator(".result[aria-selected=true]").waitFor();
  for (const open of [() => app.salesOrders.pipeline.open(), () => app.squareSales.openClaim()]) {
    answers.hold();
    open();
    await page.getByRole("progressbar", { name: "Loading" }).waitFor();
    await aim(page);
    answers.release();
    await page.locator("[data-row]").first().waitFor();
    expect(await missed(page)).toEqual([]);
    await page.keyboard.press("Escape");
    await page.getByRole("dialog").waitFor({ state: "detached" });
  }
});

interface Wait {
  readonly what: string;
  readonly mode: SearchMode;
  readonly open: (at: LivePanel) => unknown;
  /** Request whose response is delayed. */
  readonly route: string;
  readonly waiting: string;
  /** Null if the response only removes the waiting text. */
  readonly answered: string | null;
  /** Elements that may disappear, because a click on their replacement does no harm. */
  readonly gone?: readonly string[];
}

test.each<Wait>([
  {
    what: "an editor reads the salespeople",
    mode: "quotes",
    open({ app }) {
      app.documents.quotes.statusFilter = "draft"; // Billed quotes can't be edited.
      app.editors.editSelected();
    },
    route: "GET /api/tessan/salespeople",
    waiting: "Reading the salespeople…",
    answered: null,
  },
  {
    what: "an editor learns that nothing can be changed",
    mode: "packages",
    open: ({ app }) => app.editors.editSelected(),
    route: "GET /api/tessan/packages",
    waiting: "Shipment date",
    answered: "This package was delivered, so it can't be changed.",
  },
  {
    what: "a draft is written",
    mode: "items",
    async open({ app, page }) {
      app.drafting.open();
      await page.getByLabel("The quote, in your words").fill("2 B30");
      await page.getByRole("button", { name: "Draft quote" }).click();
    },
    route: ASSISTANT,
    waiting: "Reading your description…",
    answered: "Apply 1 change",
    gone: ["The quote, in your words → nothing", "Cancel → Say or type what to change"],
  },
  {
    what: "the AI reads a list",
    mode: "items",
    async open({ app, page }) {
      app.quoteActions.requestPasteList();
      await page.getByRole("button", { name: "Match to catalog" }).click();
      await page.getByRole("button", { name: "Ask Quorvel's AI" }).click();
    },
    route: ASSISTANT,
    waiting: "Quorvel's AI is reading",
    answered: "Quorvel's AI suggested",
    gone: ["2 to pick → 2 suggested", "Stop → nothing"], // Both counts lead to the same lines.
  },
])("nothing moves under the pointer while $what", async ({ mode, open, route, waiting, answered, gone = [] }) => {
  const at = await LivePanel.open(pages, company(40));
  const { app, page, service } = at;
  page.setDefaultTimeout(8_000);
  at.clipboard = "3 B30_WS\n2 drawers thing\nsome pantry 18\nW3036 x 3";
  app.search.search("", mode);
  await page.locator(".result[aria-selected=true]").waitFor();
  const release = service.hold(route);
  await open(at);
  const sheet = page.getByRole("dialog");
  await seen(sheet, waiting).first().waitFor();
  await aim(page);
  release();
  await seen(sheet, answered ?? waiting)
    .first()
    .waitFor({ state: answered === null ? "hidden" : "visible" });
  expect(await missed(page)).toEqual(gone);
});
