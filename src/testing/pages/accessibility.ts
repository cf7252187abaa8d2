import type * as Axe from "axe-core";
import type { Page } from "playwright-core";
import { unclear } from "./hands/listening";
import { hardToSee } from "./look/contrast";

/** In the page, once its script is added. */
declare const axe: typeof Axe;

/** The pages that have none, but for their colours. */
const clear = new Set<string>();

/** What would keep somebody from using the page, with the elements that do. */
export async function barriers(page: Page): Promise<readonly string[]> {
  const shown = await page.evaluate(whatIsThere);
  const found = clear.has(shown) ? [] : [...(await violations(page)), ...(await unclear(page))];
  if (found.length === 0) clear.add(shown);
  return [...found, ...(await hardToSee(page, { focus: false }))]; // A field that loses the focus may settle its text.
}

/** Another window or scheme shows the same controls in other places and colours. What was read out doesn't count. */
async function whatIsThere(): Promise<string> {
  // What still fades in is paler than it will be.
  const isEnding = ({ effect }: Animation) => effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY;
  const ends = document.getAnimations().filter(isEnding);
  await Promise.allSettled(ends.map(({ finished }) => finished));
  const controls = [...document.querySelectorAll("button, a, input, select, textarea, summary, [role], [tabindex]")];
  const inSight = controls.map(control => (control.checkVisibility() ? 1 : 0)).join("");
  return document.body.innerHTML.replace(/ (style="[^"]*"|hidden="")|_r_\w+_|(?<=role="status">)[^<]*/g, "") + inSight;
}

async function violations(page: Page): Promise<readonly string[]> {
  if (!(await page.evaluate(() => "axe" in globalThis))) await page.addScriptTag({ url: "/axe.min.js" });
  return page.evaluate(async () => {
    const result = await axe.run(
      // The faintest text is there for whoever looks for it.
      { exclude: [".build-label"] },
      {
        // A button that shows only its key is spoken as what it does.
        rules: { "label-content-name-mismatch": { enabled: false } },
        preload: false, // That is for pages with sound or video.
        resultTypes: ["violations"],
        selectors: false,
      },
    );
    return result.violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html).join(" ")}`);
  });
}
