/** A time as the service writes it: "2026-01-05T15:04:09.123Z". Null for anything else. */
export function serviceTime(value: unknown): number | null {
  const time = typeof value === "string" && /^\d{4}-\d\d-\d\dT/.test(value) ? Date.parse(value) : Number.NaN;
  return Number.isNaN(time) ? null : time;
}
