/**
 * Makes Ctrl+Z undo several letters at once in text areas. React sets `defaultValue` whenever it differs from the typed
 * text, which begins a new undo step. This function makes `defaultValue` return the typed text, so that React never has
 * to set it.
 */
export function keepUndoSteps(): void {
  const area = HTMLTextAreaElement.prototype;
  const own = Object.getOwnPropertyDescriptor(area, "defaultValue");
  if (!own) return;
  Object.defineProperty(area, "defaultValue", {
    ...own,
    get(this: HTMLTextAreaElement) {
      return this === document.activeElement ? this.value : own.get?.call(this);
    },
  });
}
