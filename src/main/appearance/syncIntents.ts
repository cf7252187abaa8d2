/*
 * Passes the user's choices about keeping the appearance in an account on to `sync`. Answers that
 * it doesn't know are ignored, but the switch takes any value other than true as off.
 */
import type { AppearanceSync } from "../../app/appearance/appearanceSync";
import type { AppearanceSyncIntents } from "../../core/appearance/syncView";
import type { IntentTable } from "../../core/bridge/intents";

export function appearanceSyncIntents(sync: AppearanceSync): IntentTable<AppearanceSyncIntents> {
  return {
    setAppearanceSync: isOn => {
      if (isOn === true) sync.turnOn();
      else sync.turnOff();
    },
    answerAppearanceSync: keep => {
      // `answer` gets true for “device” and false for “account”, so other values have to be
      // stopped before the comparison.
      if (keep === "device" || keep === "account") sync.answer(keep === "device");
    },
    removeAppearanceFromAccount: () => sync.removeFromAccount(),
    answerAppearanceSignIn: answer => {
      if (answer === "turnOff") sync.turnOffAfterSignIn();
      if (answer === "keep") sync.dismissSignInNotice();
    },
  };
}
