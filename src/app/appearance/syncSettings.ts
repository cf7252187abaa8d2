/*
 * Turns the state of appearance sync into the values that its settings show, reading the given
 * facts and changing nothing. While sync is on, the caption says what is kept. While it is off, a
 * blocker's text comes first, and without one the caption offers to turn sync on, worded by
 * whether another account has it on.
 */
import { questionPrompt } from "../../core/appearance/syncStep";
import type { AppearanceSyncSettings } from "../../core/appearance/syncView";
import type { AppearanceSync } from "./appearanceSync";

const ON =
  "Your themes, the theme in use, light or dark, the schedule, and accessibility are kept with your Quorvel account, so Tessan on your other devices and the Plandrel show the same look.";
const OFF =
  "Keep your appearance with your Quorvel account, so Tessan on your other devices and the Plandrel show the same look.";
const SIGNED_IN =
  "Signing in put your Quorvel account's appearance in use here. Turn off puts back this device's and stops syncing; it stays off until you turn it on again.";

type SyncFacts = Pick<
  AppearanceSync,
  "isOn" | "isOnForSomeoneElse" | "isWorking" | "canRemove" | "hasSignInNotice" | "blocker" | "question" | "status"
>;

export function appearanceSyncSettings(sync: SyncFacts): AppearanceSyncSettings {
  const { isOn, blocker, question } = sync;
  // A blocker disables the control only while sync is off, so sync that is on can still be turned
  // off.
  return {
    on: isOn,
    disabled: !isOn && blocker !== null,
    working: sync.isWorking,
    caption: isOn ? ON : (blocker ?? offCaption(sync)),
    status: sync.status,
    question: question && questionPrompt(question),
    canRemove: sync.canRemove,
    signInNotice: sync.hasSignInNotice ? SIGNED_IN : null,
  };
}

function offCaption({ isOnForSomeoneElse }: SyncFacts): string {
  return isOnForSomeoneElse ? "Sync is on for another Plandrel account. Turn it on to sync this one." : OFF;
}
