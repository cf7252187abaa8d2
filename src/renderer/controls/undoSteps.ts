/**
 * Keeps Ctrl+Z from undoing single letters in text areas. React changes `defaultValue` on every keystroke, and the
 * browser then starts a new undo step. While the area has the focus, React is told that the default is up to date.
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
