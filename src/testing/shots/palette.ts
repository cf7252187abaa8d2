import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { composing, paletteShowing } from "../states/panelStates";

const USED_PALETTE = paletteShowing("sel.copyId", "appearance.scheme", "theme:preset:navy");

const OVER_QUOTE = composing(({ palette }) => palette.open());

export const SHOTS: readonly Shot[] = [
  { name: "palette", state: USED_PALETTE, viewport: NORMAL },
  { name: "palette-small", state: paletteShowing(), viewport: SMALLEST },
  { name: "palette-search", state: USED_PALETTE, viewport: NORMAL, typed: "co" },
  { name: "palette-themes", state: USED_PALETTE, viewport: NORMAL, typed: "theme…\n" },
  { name: "palette-quote", state: OVER_QUOTE, viewport: NORMAL, typed: "quote" },
  { name: "palette-quote-small", state: OVER_QUOTE, viewport: SMALLEST, typed: "undo" },
  { name: "palette-none", state: USED_PALETTE, viewport: SMALLEST, typed: "order more coffee" },
  { name: "palette-large-text", state: { ...USED_PALETTE, ...LARGE_TEXT }, viewport: SMALLEST },
];
