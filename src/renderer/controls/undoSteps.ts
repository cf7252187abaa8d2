/**
 * Makes Ctrl+Z undo several letters at once in text areas. Keeps React from setting `defaultValue`, which begins a new
 * undo step.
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
