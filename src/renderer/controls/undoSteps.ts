/**
 * Makes Ctrl+Z undo several letters at once in text areas. React sets `defaultValue` on every keystroke, which begins a
 * new undo step each time. This getter makes React believe that the value is already set.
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
