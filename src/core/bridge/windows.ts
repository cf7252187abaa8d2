import type { PanelIntents, PanelState } from "../panel/panelView";

/** Every window: the state its page draws, and what the page may ask for. */
export interface Windows {
  readonly panel: { readonly state: PanelState; readonly intents: PanelIntents };
}

export type WindowKind = keyof Windows;

export const WINDOW_TITLES: { readonly [Kind in WindowKind]: string } = {
  panel: "Quorvel Tessan",
};
