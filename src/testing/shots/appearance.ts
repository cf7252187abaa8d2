import { PRESETS } from "../../core/appearance/presets";
import { withOwnTheme, wornWith } from "../records/themes";
import { NORMAL, type PageShot, type Shot, SMALLEST } from "../shot";
import { itemsShowing } from "../states/panelStates";

export const SHOTS: readonly Shot[] = [
  ...PRESETS.map(({ id }) => themed(id.replace("preset:", ""), { active: id })),
  themed("large-text", { textSize: 1.4, boldText: true }),
  { ...themed("large-text-small", { textSize: 1.4, boldText: true }), viewport: SMALLEST },
  themed("small-text", { textSize: 0.85 }),
  themed("wallpaper", withOwnTheme({ wallpaper: "gradient", gradientShift: 60, panelOpacity: 0.75, glass: true })),
  themed("aurora", withOwnTheme({ backdrop: "aurora", gradientShift: 60, panelOpacity: 0.75 })),
];

function themed(name: string, settings: object): PageShot {
  return {
    name: `theme-${name}`,
    state: { ...itemsShowing("B30_WSx"), ...wornWith(settings) },
    viewport: NORMAL,
  };
}
