import { refusedByWindows, signedIn, signedOut, signingIn, troubled } from "../pages/settingsStates";
import { type Shot, settingsShots } from "../shot";

export const SHOTS: readonly Shot[] = [
  ...settingsShots("signed-out", signedOut),
  ...settingsShots("signing-in", signingIn),
  ...settingsShots("signed-in", signedIn),
  ...settingsShots("troubled", troubled),
  { name: "settings-preferences", state: refusedByWindows, viewport: { width: 600, height: 1200 } },
];
