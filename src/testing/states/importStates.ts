import type { Page } from "playwright-core";
import type { AppModel } from "../../app/appModel";
import { nextTurn } from "../computer/timers";

/** Opens "Import" or "Paste a list" with a text from the clipboard. */
export async function paste(app: AppModel, kind: "import" | "list", text: string): Promise<void> {
  app.options.platform.readText = async () => text;
  app.pasting.open(kind);
  while (!app.pasting.state) await nextTurn();
}

/** Drops a file on the page. `content` has its bytes, or the number of zero bytes. */
export async function dropFile(page: Pick<Page, "locator">, content: number | readonly number[]): Promise<void> {
  await page.locator(".drop-zone").evaluate((zone, bytes) => {
    const dataTransfer = new DataTransfer();
    const data = typeof bytes === "number" ? new Uint8Array(bytes) : Uint8Array.from(bytes);
    dataTransfer.items.add(new File([data], "quote.png"));
    zone.dispatchEvent(new DragEvent("drop", { dataTransfer, bubbles: true, cancelable: true }));
  }, content);
}
