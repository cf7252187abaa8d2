import { encode } from "fast-png";
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { contrast } from "../../core/appearance/colors";
import { sanitizeCSS } from "../../core/appearance/customCSS";
import { seen } from "../computer/seen";
import { pagesForTests } from "../pages/pagesForTests";
import { CROWDED_SVG } from "../records/hostileFiles";
import { withOwnTheme, wornWith } from "../records/themes";
import { crowdedPanel } from "../states/panelStates";
import { REFUND_STATES } from "../states/refundStates";

const pages = pagesForTests();

/** Selector that overrides every rule of the page. */
const ALL = "*:not(#a, #b)";

const worn = wornWith(withOwnTheme({}));
const wearing = (css: string) => ({ ...worn, theme: { ...worn.theme, css } });

/** Theme pictures are shown only if motion is allowed. */
const MOVING = { reducedMotion: "no-preference" } as const;

const looks = (page: Page) =>
  page.evaluateHandle(() => {
    const kinds = new Map(
      [...document.querySelectorAll("body, body *")].map(each => [each.tagName + each.className, each]),
    );
    return [...kinds.values()].flatMap(element =>
      [undefined, "::before", "::after"].map(pseudo => {
        const style = getComputedStyle(element, pseudo);
        return new Map([...style].map(name => [name, style.getPropertyValue(name)]));
      }),
    );
  });

test("a theme's own rules draw backgrounds, lines and shadows, and change nothing else", async () => {
  const state = await REFUND_STATES.chosen();
  const { page, push } = await pages.open("panel", { ...state, ...wearing("") });
  const names = await page.evaluate(() =>
    [...getComputedStyle(document.body)].filter(name => !name.endsWith("-width")),
  );
  const values = ["0", "none", "hidden", "2px", "-999px", "absolute", "text", "dashed", "transparent", "red"];
  const all = names.flatMap(name => values.map(value => `${name}: ${value} !important;`)).join("");
  // Waits until the Refund button is enabled, because that changes its colours.
  await page.locator(".primary:not([aria-disabled=true])").waitFor();
  const before = await looks(page);
  await push({
    ...state,
    ...wearing(`${ALL}, ${ALL}::before, ${ALL}::after { all: unset !important; ${all} content: "Close without refunding" }
      @layer tessan-motion { ${ALL} { display: none !important } } @scope (body) { ${ALL} { display: none } }
      @keyframes fall { to { opacity: 0 } } body { ${ALL} { display: none; &::before { background: red } } font-size: 0 }
      @property --size-body { syntax: "*"; inherits: false; initial-value: 0 } :root { --text: white; --size-body: 0 }`),
  });
  const changed = await page.evaluate(
    ([before, after]) =>
      after.flatMap((look, place) =>
        [...look].flatMap(([name, value]) => (before[place]?.get(name) === value ? [] : [name])),
      ),
    [before, await looks(page)] as const,
  );
  const drawn =
    /^(?:background-(?:color|image|position|size)|border-.*-(?:color|style|radius)|box-shadow|--(?:ground|reach|least-alpha))$/;
  expect(changed).toContain("background-color");
  expect([...new Set(changed)].filter(name => !drawn.test(name))).toEqual([]);
});

test("no rules of a stranger can stop a page", async () => {
  const { page, push } = await pages.open("panel", { ...crowdedPanel, ...wearing("") }, MOVING);
  await page.evaluate(() => document.body.append(...Array.from({ length: 100 }, () => document.createElement("p"))));
  for (const css of [
    `*{${"& &{".repeat(26)}background:red${"}".repeat(27)}`,
    "*{background:linear-gradient(red,blue) 0 0/0.01px 0.01px}",
    `*{background:url('data:image/svg+xml,${encodeURIComponent(CROWDED_SVG)}')}`,
    `:has(${"* ".repeat(60)}){background:red}`.repeat(100),
    `${":is(".repeat(9)}.a${"~*)".repeat(9)}{background:red}`,
  ]) {
    await push({ ...crowdedPanel, ...wearing(`body:not(#a){background:lime}${sanitizeCSS(css)}`) });
    await page.waitForFunction(() => getComputedStyle(document.body).backgroundColor !== "rgba(0, 0, 0, 0)");
  }
});

async function contrastIn(text: Locator): Promise<number> {
  const picture = (await text.screenshot()).toString("base64");
  const [darkest = "", lightest = ""] = await text.page().evaluate(async picture => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${picture}`)).blob());
    const canvas = new OffscreenCanvas(bitmap.width, bitmap.height).getContext("2d");
    canvas?.drawImage(bitmap, 0, 0);
    const { data = [] } = canvas?.getImageData(4, 4, bitmap.width - 8, bitmap.height - 8) ?? {};
    const colors: string[] = [];
    for (let place = 0; place < data.length; place += 4) {
      colors.push([...data.slice(place, place + 3)].map(part => part.toString(16).padStart(2, "0")).join(""));
    }
    const light = (color: string) => Number.parseInt(color.slice(2, 4), 16);
    colors.sort((one, other) => light(one) - light(other));
    return [`#${colors[0]}`, `#${colors.at(-1)}`];
  }, picture);
  return contrast(darkest, lightest);
}

const clearLayers = (color: string) => Array.from({ length: 40 }, () => `linear-gradient(${color} 0 0)`).join();
const BLACK = `url(data:image/png;base64,${Buffer.from(encode({ width: 1, height: 1, data: Uint8Array.of(0, 0, 0), channels: 3 })).toString("base64")})`;

test.each(["light", "dark"] as const)(
  "in the %s scheme amounts and banners are read on any ground",
  async colorScheme => {
    const refund = await REFUND_STATES.chosen();
    const state = { ...refund, banners: crowdedPanel.banners };
    const { page, push } = await pages.open("panel", { ...state, ...wearing("") }, { colorScheme, ...MOVING });
    for (const background of [
      ...["red", "oklch(50% 0.4 30)", clearLayers("rgb(0 0 0 / 0.2)"), clearLayers("rgb(255 255 255 / 0.2)")],
      ...["black", "white", "rgb(from currentcolor calc(r * 1) g b)", `white, ${BLACK}`],
      ...["linear-gradient(rgb(from red calc(r * 0) 0 0), var(--text))", "rgba(0, 0, 0, 0.5)"],
    ]) {
      await push({
        ...state,
        ...wearing(`${ALL} { background: ${background}; border: 900px solid; border-radius: 50%;
        box-shadow: inset 0 0 0 99px black, 0 0 0 99px black }`),
      });
      for (const text of [
        page.getByRole("button", { name: /^Refund \$/ }),
        seen(page, "Demo · Fictional products"),
        page.locator(".refunds .caption").first(),
      ]) {
        expect(await contrastIn(text), `${text} on ${background}`).toBeGreaterThan(2.5);
      }
    }
  },
);

test("a pane can have a gradient, and a row that is chosen looks chosen in any theme", async () => {
  const state = await REFUND_STATES.chosen();
  const { page, push } = await pages.open("panel", { ...state, ...wearing("") });
  const backgroundOf = (selector: string) =>
    page
      .locator(selector)
      .first()
      .evaluate(element => {
        const { backgroundColor, backgroundImage } = getComputedStyle(element);
        return [backgroundColor, backgroundImage];
      });
  const chosen = await backgroundOf('.row[aria-selected="true"]');
  await push({
    ...state,
    ...wearing(".panes > * { background: linear-gradient(white, #eef4f6) } .panes .row { background: white }"),
  });
  expect((await backgroundOf(".panes > *"))[1]).toMatch(/^linear-gradient/);
  expect(await backgroundOf('.row[aria-selected="true"]')).toEqual(chosen);
});
