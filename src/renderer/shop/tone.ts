import type { CSSProperties } from "react";
import type { CheckoutTone } from "../../core/checkout/checkoutView";

export type Tone = CheckoutTone | "danger";

/** Sets the CSS variable `--tint` to the tone's colour, which dots and `.toned` texts use. */
export function tint(tone: Tone): { readonly style: CSSProperties } {
  return { style: { "--tint": `var(--${tone})` } as CSSProperties };
}
