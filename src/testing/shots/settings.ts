import { type Shot, settingsShots } from "../shot";
import {
  demoDefaults,
  differingLooks,
  refusedByWindows,
  signedIn,
  signedOut,
  signingIn,
  troubled,
  troubledDefaults,
  withDefaults,
} from "../states/settingsStates";

export const SHOTS: readonly Shot[] = [
  ...settingsShots("signed-out", signedOut),
  ...settingsShots("signing-in", signingIn),
  ...settingsShots("signed-in", signedIn),
  ...settingsShots("troubled", troubled),
  ...settingsShots("defaults", withDefaults),
  ...settingsShots("defaults-demo", demoDefaults),
  ...settingsShots("defaults-troubled", troubledDefaults),
  { name: "settings-looks-differ", state: differingLooks, viewport: { width: 600, height: 2400 } },
  { name: "settings-assistants", state: signedIn, viewport: { width: 600, height: 2600 } },
  { name: "settings-preferences", state: refusedByWindows, viewport: { width: 600, height: 1900 } },
];
