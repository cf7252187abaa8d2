import { chordOf } from "../../core/bridge/keys";

export interface PdfKeys {
  close(): void;
  print(): void;
  zoomIn(): void;
  zoomOut(): void;
  actualSize(): void;
  fit(): void;
}

const ZOOM_KEYS: Readonly<Partial<Record<string, Exclude<keyof PdfKeys, "close" | "print">>>> = {
  "=": "zoomIn",
  "+": "zoomIn",
  "-": "zoomOut",
  _: "zoomOut",
  "0": "actualSize",
  "9": "fit",
};

/** Handles the keys for scrolling, zooming and printing in the PDF sheet. */
export function takePdfKey(event: KeyboardEvent, actions: PdfKeys, view: HTMLElement | null): void {
  const { code, key, ctrlKey, altKey, metaKey, repeat } = event;
  const isOfView = /^(Arrow|Page|Home|End)/.test(key) || (key === " " && !(event.target as Element).matches("button"));
  if (!ctrlKey && !altKey && !metaKey) {
    if (isOfView) view?.focus(); // The browser then scrolls the pages.
  } else if (ctrlKey && !altKey && !metaKey) {
    const zoom = ZOOM_KEYS[key] ?? ZOOM_KEYS[code.replace("Digit", "")]; // French keyboards need Shift for digits.
    const isPrint = chordOf(event) === "Ctrl+KeyP";
    if (!zoom && !isPrint) return;
    event.preventDefault();
    if (zoom) actions[zoom]();
    else if (!repeat) actions.print();
  }
}
