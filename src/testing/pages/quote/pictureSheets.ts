import type { PanelState } from "../../../core/panel/panelView";
import { composing } from "../../states/panelStates";
import type { OpenOptions } from "../pages";

export function askingForPicture(pictureRequest: number | null = 1, pictureStale: string | null = null): PanelState {
  return { ...composing(), pictureRequest, pictureStale };
}

/** Replies like the main process: provides this source, stores every painted page, and has no photos. */
export function keepingPages(source: () => object): NonNullable<OpenOptions["answer"]> {
  return (name, urls) => {
    if (name === "quotePicture") return source();
    return Array.isArray(urls) ? { names: urls.map((_, place) => `${place}.png`) } : null;
  };
}
