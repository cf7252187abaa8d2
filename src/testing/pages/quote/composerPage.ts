import type { Page } from "playwright-core";
import { answerRequest, runIntent } from "../../../main/bridge/dispatch";
import { listRequests } from "../../../main/cabinetList/listRequests";
import type { Quoting } from "../../people/quoting";
import { SMALLEST } from "../../shot";
import { shown } from "../../states/quoteStates";
import type { OpenOptions } from "../pages";
import type { pagesForTests } from "../pagesForTests";

/** The page of a real model, which hears and answers only when the test says so. */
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
    /** Without the texts that are only kept until they are sent. */
    asked: async () => (await intents()).map(([name]) => name).filter(name => name !== "keepUnsent"),
    async answer(count = Number.POSITIVE_INFINITY) {
      for (const [name, ...args] of (await intents()).slice(answered, answered + count)) {
        runIntent(at.send, name, args);
        answered += 1;
      }
      await push({ ...shown(at), answered });
    },
    /** Goes on with another model, which hears nothing of what was asked before. */
    async turnTo(next: typeof first) {
      at = next;
      answered = (await intents()).length;
      await push({ ...shown(at), answered });
    },
  };
}

/** The control's name, after the SKU of its line. */
export function focused(page: Page): Promise<string> {
  return page.locator(":focus").evaluate(control => {
    const sku = control.matches("button") ? control.closest("li")?.querySelector("strong")?.textContent : "";
    return `${sku ?? ""} ${control.getAttribute("aria-label") ?? control.textContent?.trim()}`.trim();
  });
}

export async function press(page: Page, keys: string): Promise<void> {
  for (const key of keys.split(" ")) await page.keyboard.press(key);
}
