import type { Page } from "playwright-core";
import type { AppModel } from "../../app/appModel";
import { nextTurn } from "../computer/timers";

/** Import or Paste a list is open with this from the clipboard. */
export async function paste(app: AppModel, kind: "import" | "list", text: string): Promise<void> {
  app.options.platform.readText = async () => text;
  app.pasting.open(kind);
  while (!app.pasting.state) await nextTurn();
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
