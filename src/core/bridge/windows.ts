import type { AppearanceIntents, AppearanceState } from "../appearance/appearanceView";
import type { ChatGPTWindowIntents, ChatGPTWindowState } from "../chatGPT/chatGPTView";
import type { HelpIntents, HelpWindowState } from "../help/helpView";
import type { PanelIntents, PanelState } from "../panel/panelView";
import type { SettingsIntents, SettingsState } from "../settings/settingsView";

/** All windows, each with the state that its page draws and the intents that the page can send. */
export interface Windows {
  readonly panel: { readonly state: PanelState; readonly intents: PanelIntents };
  readonly settings: { readonly state: SettingsState; readonly intents: SettingsIntents };
  readonly help: { readonly state: HelpWindowState; readonly intents: HelpIntents };
  readonly appearance: { readonly state: AppearanceState; readonly intents: AppearanceIntents };
  readonly chatgpt: { readonly state: ChatGPTWindowState; readonly intents: ChatGPTWindowIntents };
}

export type WindowKind = keyof Windows;

export const WINDOW_TITLES: { readonly [Kind in WindowKind]: string } = {
  panel: "Quorvel Tessan",
  settings: "Quorvel Tessan Settings",
  help: "Quorvel Tessan Help",
  appearance: "Quorvel Tessan Appearance",
  chatgpt: "Talk to Tessan from your phone",
};
