/** Converts the service's time, such as "2026-01-05T15:04:09.123Z", to ms since 1970. Null if invalid. */
export function serviceTime(value: unknown): number | null {
  const time = typeof value === "string" && /^\d{4}-\d\d-\d\dT/.test(value) ? Date.parse(value) : Number.NaN;
  return Number.isNaN(time) ? null : time;
}
