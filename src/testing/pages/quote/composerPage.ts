import type { Page } from "playwright-core";
import { answerRequest, runIntent } from "../../../main/bridge/dispatch";
import { listRequests } from "../../../main/cabinetList/listRequests";
import type { Quoting } from "../../people/quoting";
import { SMALLEST } from "../../shot";
import { shown } from "../../states/quoteStates";
import type { OpenOptions } from "../pages";
import type { pagesForTests } from "../pagesForTests";

/** Shows the panel of a real model. Requests of the page reach the model only when the test calls `answer`. */
export async function openComposer(
  pages: ReturnType<typeof pagesForTests>,
  first: Pick<Quoting, "app" | "send">,
  options: OpenOptions = {},
) {
  let at = first;
  const { page, push, intents, lastReport } = await pages.open("panel", shown(at), {
    viewport: SMALLEST,
    answer: (name, ...args) => answerRequest(listRequests(at.app), name, args),
    ...options,
  });
  let answered = 0;
  return {
    page,
    lastReport,
    /** Names of the page's intents, without those that only store unsent text. */
    asked: async () => (await intents()).map(([name]) => name).filter(name => name !== "keepUnsent"),
    async answer(count = Number.POSITIVE_INFINITY) {
      for (const [name, ...args] of (await intents()).slice(answered, answered + count)) {
        runIntent(at.send, name, args);
        answered += 1;
      }
      await push({ ...shown(at), answered });
    },
    /** Switches to another model, which gets none of the earlier intents. */
    async turnTo(next: typeof first) {
      at = next;
      answered = (await intents()).length;
      await push({ ...shown(at), answered });
    },
  };
}

/** Focused control, with the SKU of its line if it is a button. */
export function focused(page: Page): Promise<string> {
  return page.locator(":focus").evaluate(control => {
    const sku = control.matches("button") ? control.closest("li")?.querySelector("strong")?.textContent : "";
    return `${sku ?? ""} ${control.getAttribute("aria-label") ?? control.textContent?.trim()}`.trim();
  });
}

export async function press(page: Page, keys: string): Promise<void> {
  for (const key of keys.split(" ")) await page.keyboard.press(key);
}
