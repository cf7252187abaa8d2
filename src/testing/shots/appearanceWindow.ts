import { appearanceShowing, ownThemes } from "../pages/appearanceStates";
import type { PageShot, Shot } from "../shot";

const NORMAL = { width: 900, height: 720 };
const SMALLEST = { width: 760, height: 560 };
const themes = ownThemes("Showroom", "Saturday sale with the longest name there is", "Walnut");

export const SHOTS: readonly Shot[] = [
  { name: "appearance-themes", state: appearanceShowing(), viewport: NORMAL },
  {
    name: "appearance-themes-own",
    state: appearanceShowing({ themes, active: "custom:0" }),
    viewport: { ...NORMAL, height: 1100 },
  },
  { name: "appearance-themes-small", state: appearanceShowing(), viewport: SMALLEST },
  inAccess("appearance-access", appearanceShowing()),
];

function inAccess(name: string, state: object, viewport = NORMAL): PageShot {
  return { name, state, viewport, prepare: page => page.getByRole("radio", { name: "Auto & access" }).click() };
}
