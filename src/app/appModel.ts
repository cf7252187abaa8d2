import { SearchModel } from "./panel/searchModel";
import { Toast } from "./panel/toast";

/** Owns every model and connects them. Callers take the model that they need: `app.search.query`. */
export class AppModel {
  readonly toast = new Toast(() => this.notify());
  readonly search = new SearchModel(() => this.notify());

  panelVisible = false;
  /** Why the keys that open the panel don't work, or null. */
  shortcutError: string | null = null;

  private readonly listeners = new Set<() => void>();

  /** Gives the function that ends the subscription. */
  subscribe(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  notify(): void {
    for (const listener of this.listeners) listener();
  }

  shown(): void {
    this.panelVisible = true;
    this.search.requestFocus();
  }

  hidden(): void {
    this.panelVisible = false;
    this.notify();
  }
}
