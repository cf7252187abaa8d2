import type { Page } from "playwright-core";
import type { Transport } from "../../../core/http/transport";
import { fetchTransport } from "../../computer/nodeNetwork";

/** A service whose answers come when the test lets them: what a person sees of a slow one, without its waits. */
export class LateAnswers {
  private readonly held: (() => void)[] = [];
  private heldRoute: string | null = null;

  readonly transport: Transport = async request => {
    if (this.heldRoute !== null && request.url.includes(this.heldRoute))
      await new Promise<void>(resolve => this.held.push(resolve));
    return fetchTransport(request);
  };

  /** Those of one route, or of all. */
  hold(route = ""): void {
    this.heldRoute = route;
  }

  /** Those that wait come, and all later ones at once. */
  release(): void {
    this.heldRoute = null;
    for (const answer of this.held.splice(0)) answer();
  }
}

/** Nobody aims at what can't be pressed. */
const CONTROLS =
  ":is(button, a[href], input, select, textarea, [role=option], [role=tab], [role=radio]):not(:disabled, [aria-disabled=true])";

/** Keeps in mind what a person could aim at now: every control in sight, and where its middle is. */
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

/** What was aimed at and isn't there any more, each with what a click meets instead. */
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

/** Where each heading and button of a record stands that is in sight. Below a list of any length nothing can keep its place. */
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
