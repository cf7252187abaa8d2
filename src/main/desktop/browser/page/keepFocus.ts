const STOPS =
  "a[href], button, input:not([type=radio]:not(:checked)), select, textarea, summary, [tabindex], [contenteditable]";

/** Makes the page in a frame handle the keyboard focus like a separate window. */
export function keepFocus(focused: () => void): void {
  let last: Element | null = null;
  const { focus } = HTMLElement.prototype;
  const { select } = HTMLInputElement.prototype;
  const { showModal } = HTMLDialogElement.prototype;
  const active = Object.getOwnPropertyDescriptor(Document.prototype, "activeElement");

  // The browser forgets the focused element as soon as the desktop's page has the keyboard, for example in a menu.
  Object.defineProperty(document, "activeElement", {
    get() {
      const element = active?.get?.call(document);
      return element === document.body && last?.isConnected && !document.hasFocus() ? last : element;
    },
  });

  HTMLElement.prototype.focus = function (options) {
    if (document.hasFocus()) focus.call(this, options);
    else if (modalArea().contains(this)) last = this; // Elements under an open dialog can't have the focus.
  };

  // The browser's own `select` also gives the keyboard to the field.
  HTMLInputElement.prototype.select = function () {
    if (document.hasFocus()) select.call(this);
    else this.setSelectionRange(0, this.value.length);
  };

  HTMLDialogElement.prototype.showModal = function () {
    if (document.hasFocus()) {
      showModal.call(this);
      return;
    }
    // A dialog that is `inert` while it opens doesn't take the keyboard.
    const { inert } = this;
    this.inert = true;
    showModal.call(this);
    this.inert = inert;
    last = this.querySelector("[autofocus]") ?? tabStops()[0] ?? this;
  };

  // The page's own handlers may keep a click from moving the focus, and with it the keyboard.
  addEventListener("pointerdown", () => document.hasFocus() || window.focus(), { capture: true });

  addEventListener("focusin", ({ target }) => {
    if (target instanceof Element) last = target;
  });

  addEventListener("focus", event => {
    if (event.target !== window) return;
    focused();
    if (document.activeElement === document.body && last instanceof HTMLElement)
      focus.call(last, { preventScroll: true });
  });

  addEventListener("keydown", event => {
    if (event.key !== "Tab" || event.defaultPrevented) return;
    const stops = tabStops();
    const place = stops.indexOf(document.activeElement as HTMLElement);
    if (event.shiftKey ? place > 0 : place < stops.length - 1) return;
    event.preventDefault();
    const next = stops.at(event.shiftKey ? -1 : 0);
    if (next) focus.call(next);
  });
}

function modalArea(): ParentNode & Node {
  return [...document.querySelectorAll("dialog:modal")].at(-1) ?? document;
}

function tabStops(): HTMLElement[] {
  return [...modalArea().querySelectorAll<HTMLElement>(STOPS)].filter(
    stop =>
      stop.tabIndex >= 0 && !stop.matches(":disabled, [inert] *") && stop.checkVisibility({ visibilityProperty: true }),
  );
}
