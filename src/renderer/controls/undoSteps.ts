/**
 * React writes what is typed in a text area into its default as well, at each letter. The browser then ends its undo step, and
 * Ctrl+Z takes back one letter at a time. Nothing here resets a form, so the default can wait until the caret has gone.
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
