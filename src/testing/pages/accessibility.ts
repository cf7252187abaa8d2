import type * as Axe from "axe-core";
import type { Page } from "playwright-core";
import { unclear } from "./hands/listening";
import { hardToSee } from "./look/contrast";

/** In the page, once its script is added. */
declare const axe: typeof Axe;

/** What would keep somebody from using the page, with the elements that do. */
export async function barriers(page: Page): Promise<readonly string[]> {
  if (!(await page.evaluate(() => "axe" in globalThis))) await page.addScriptTag({ url: "/axe.min.js" });
  const found = await page.evaluate(async () => {
    // What still fades in is paler than it will be.
    const isEnding = ({ effect }: Animation) => effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY;
    await Promise.allSettled(
      document
        .getAnimations()
        .filter(isEnding)
        .map(({ finished }) => finished),
    );
    const { violations } = await axe.run(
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
    return violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html).join(" ")}`);
  });
  const dim = await hardToSee(page, { focus: false }); // A field that loses the focus may settle its text.
  return [...found, ...(await unclear(page)), ...dim];
}
