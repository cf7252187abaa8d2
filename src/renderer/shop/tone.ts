import type { CSSProperties } from "react";
import type { CheckoutTone } from "../../core/checkout/checkoutView";

export type Tone = CheckoutTone | "danger";

/** Gives an element the tone's colour as its `--tint`, which a dot has, and each text that is `toned`. */
export function tint(tone: Tone): { readonly style: CSSProperties } {
  return { style: { "--tint": `var(--${tone})` } as CSSProperties };
}
