import type { Page } from "playwright-core";
import type { Transport } from "../../../core/http/transport";
import { fetchTransport } from "../../computer/nodeNetwork";

/** Holds back the service's responses until the test releases them, to simulate a slow service without waiting. */
export class LateAnswers {
  private readonly held: (() => void)[] = [];
  private heldRoute: string | null = null;

  readonly transport: Transport = async request => {
    if (this.heldRoute !== null && request.url.includes(this.heldRoute))
      await new Promise<void>(resolve => this.held.push(resolve));
    return fetchTransport(request);
  };

  /** Holds back responses to requests whose URL contains `route`. By default, holds back all. */
  hold(route = ""): void {
    this.heldRoute = route;
  }

  /** Delivers all held responses. Later responses arrive without delay. */
  release(): void {
    this.heldRoute = null;
    for (const answer of this.held.splice(0)) answer();
  }
}

const CONTROLS =
  ":is(button, a[href], input, select, textarea, [role=option], [role=tab], [role=radio]):not(:disabled, [aria-disabled=true])";

/** Records where the middle of every visible control is, for `missed`. */
export async function aim(page: Page): Promise<void> {
  await page.evaluate(controls => {
    const aims = [...document.querySelectorAll<HTMLElement>(controls)].flatMap(control => {
      const { x, y, width, height } = control.getBoundingClientRect();
      const [left, top] = [x + width / 2, y + height / 2];
      const name = control.getAttribute("aria-label") ?? (control.textContent?.trim() || control.title);
      return control.contains(document.elementFromPoint(left, top)) ? [{ control, left, top, name }] : [];
    });
    Object.assign(window, { aims });
  }, CONTROLS);
}

/** Controls that have moved or disappeared since `aim`, each with what a click there would hit now. */
export function missed(page: Page): Promise<readonly string[]> {
  return page.evaluate(controls => {
    const { aims } = window as unknown as {
      aims: { control: HTMLElement; left: number; top: number; name: string }[];
    };
    return aims.flatMap(({ control, left, top, name }) => {
      const met = document.elementFromPoint(left, top);
      const instead = met?.closest<HTMLElement>(controls);
      if (control.contains(met)) return [];
      const other = instead && (instead.getAttribute("aria-label") ?? (instead.textContent?.trim() || instead.title));
      return other === name ? [] : [`${name} → ${other ?? "nothing"}`];
    });
  }, CONTROLS);
}

/**
 * Positions of a record's visible headings and buttons. Excludes everything below the first list, because lists differ
 * in length.
 */
export function placesInRecord(page: Page): Promise<readonly string[]> {
  return page.evaluate(() => {
    const column = document.querySelector(".detail");
    const end = column?.querySelector("ul") ?? null;
    const isAbove = (part: Element) =>
      part.getBoundingClientRect().top < (column?.getBoundingClientRect().bottom ?? 0) &&
      !(end && end.compareDocumentPosition(part) & Node.DOCUMENT_POSITION_FOLLOWING);
    const parts = [...(column?.querySelectorAll("h2, h3, button") ?? [])].filter(isAbove);
    return [...parts, ...document.querySelectorAll(".detail-actions button")].map(part => {
      const { x, y } = part.getBoundingClientRect();
      return `${part.matches("h2") ? "title" : (part.ariaLabel ?? part.textContent)} at ${Math.round(x)}, ${Math.round(y)}`;
    });
  });
}
