/*
 * Turns a status code into a badge tone and a readable label. Both functions trim the code and
 * ignore its case, but only the label replaces underscores, because the tone is looked up by the
 * code as `TONES` has it.
 */
import { trim } from "../../values/text";

export type RecordStatusTone = "danger" | "good" | "warning" | "neutral" | "accent";

const TONES: ReadonlyMap<string, RecordStatusTone> = new Map([
  ...["overdue", "void", "declined", "rejected"].map(status => [status, "danger"] as const),
  ...["paid", "accepted", "invoiced", "closed", "fulfilled"].map(status => [status, "good"] as const),
  ...["partially_paid", "partially_invoiced", "pending_approval"].map(status => [status, "warning"] as const),
  ["draft", "neutral"],
]);

export function recordStatusTone(status: string): RecordStatusTone {
  // A code that isn't listed, such as "sent" or an empty one, gets "accent".
  return TONES.get(trim(status).toLowerCase()) ?? "accent";
}

/** Formats "partially_paid" as "Partially paid". */
export function recordStatusLabel(status: string): string {
  const words = trim(status).replaceAll("_", " ");
  return words === "" ? "Not provided" : words.charAt(0).toUpperCase() + words.slice(1).toLowerCase();
}
