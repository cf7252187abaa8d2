import type { SettingsRequests } from "../../core/settings/settingsView";
import { requester, sender } from "../bridge/bridge";

/** Sends the user's actions in the Settings window to the main process. */
export const send = sender<"settings">();
export const request = requester<SettingsRequests>();
