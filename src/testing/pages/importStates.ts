import type { Page } from "playwright-core";
import type { PanelState } from "../../core/panel/panelView";

declare const test: { push(state: unknown): void };

/** As the app does when Import is asked for. */
export async function askForImport(page: Page, state: PanelState, importRequest = 1): Promise<void> {
  await page.evaluate(next => test.push(next), { ...state, importRequest });
  await page.getByRole("dialog", { name: "Import a quote" }).waitFor();
}

/** A file of so many zeros, or of these bytes. */
export async function dropFile(page: Pick<Page, "locator">, content: number | readonly number[]): Promise<void> {
  await page.locator(".drop-zone").evaluate((zone, bytes) => {
    const dataTransfer = new DataTransfer();
    const data = typeof bytes === "number" ? new Uint8Array(bytes) : Uint8Array.from(bytes);
    dataTransfer.items.add(new File([data], "quote.png"));
    zone.dispatchEvent(new DragEvent("drop", { dataTransfer, bubbles: true, cancelable: true }));
  }, content);
}
