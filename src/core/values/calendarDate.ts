/** "2026-03-07", in the computer's time zone. */
export function calendarDate(time: number): string {
  const date = new Date(time);
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return parts.map(part => String(part).padStart(2, "0")).join("-");
}

/** "2026-03-07" in a time zone such as "America/New_York". Uses the computer's time zone if the name is unknown. */
export function calendarDateIn(timeZone: string, time: number): string {
  try {
    const format = new Intl.DateTimeFormat("en-US", { timeZone, year: "numeric", month: "2-digit", day: "2-digit" });
    const parts = Object.fromEntries(format.formatToParts(time).map(({ type, value }) => [type, value]));
    return `${parts.year}-${parts.month}-${parts.day}`;
  } catch {
    return calendarDate(time);
  }
}
