import type { CheckLevel } from "../../core/salesOrders/salesOrderCheck";
import { type Tone, tint } from "../shop/tone";

const TONES: { readonly [Level in CheckLevel | "info"]: Tone } = {
  error: "danger",
  warning: "warning",
  pass: "success",
  info: "accent",
};

export function levelTint(level: CheckLevel | "info" | null) {
  return tint(level ? TONES[level] : "secondary");
}
