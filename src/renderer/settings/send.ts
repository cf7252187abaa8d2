import type { SettingsRequests } from "../../core/settings/settingsView";
import { requester, sender } from "../bridge/bridge";

/** For every view that the Settings window draws. */
export const send = sender<"settings">();
export const request = requester<SettingsRequests>();
