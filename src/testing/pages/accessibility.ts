import type * as Axe from "axe-core";
import type { Page } from "playwright-core";
import { unclear } from "./hands/listening";
import { hardToSee } from "./look/contrast";

/** Global of the page, after its script was added. */
declare const axe: typeof Axe;

/** HTML of pages without problems, so that each is checked only once. */
const clear = new Set<string>();

/** Accessibility problems of a page, with the elements that cause them. */
export async function barriers(page: Page): Promise<readonly string[]> {
  const shown = await page.evaluate(whatIsThere);
  const found = clear.has(shown) ? [] : [...(await violations(page)), ...(await unclear(page))];
  if (found.length === 0) clear.add(shown);
  return [...found, ...(await hardToSee(page, { focus: false }))]; // Doesn't move the focus, because leaving a field can change its text.
}

/** Identifies a page's controls. Ignores positions, colours and announcements, which would only repeat the check. */
async function whatIsThere(): Promise<string> {
  // Waits for fades, because fading elements are too pale.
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
      // The build number is faint on purpose.
      { exclude: [".build-label"] },
      {
        // Buttons that show only their key are named after their action.
        rules: { "label-content-name-mismatch": { enabled: false } },
        preload: false, // Needed only for pages with sound or video.
        resultTypes: ["violations"],
        selectors: false,
      },
    );
    return result.violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html).join(" ")}`);
  });
}
