const WAYS = [
  /^(?<year>\d{4})[-/.](?<month>\d{1,2})[-/.](?<day>\d{1,2})$/,
  /^(?<month>\d{1,2})[-/. ](?<day>\d{1,2})(?:[-/. ](?<year>\d{4}|\d\d))?$/,
  /^(?<month>\d\d)(?<day>\d\d)(?<year>\d{4}|\d\d)$/,
];

/** Converts "9/1" or "9/1/26" to "2026-09-01". Null if the date is invalid. `side` chooses the year if none was typed. */
export function typedRecordDate(text: string, today: string, side: "last" | "next"): string | null {
  const { year, month = "", day = "" } = WAYS.map(way => way.exec(text.trim())?.groups).find(Boolean) ?? {};
  const dayOf = (yearText: string) =>
    [yearText.padStart(4, "20"), month.padStart(2, "0"), day.padStart(2, "0")].join("-");
  if (year) return [dayOf(year)].find(isRecordDate) ?? null;
  const thisYear = Number.parseInt(today, 10);
  const years = side === "last" ? [thisYear, thisYear - 1] : [thisYear, thisYear + 1];
  const isOnSide = (each: string) => (side === "last" ? each <= today : each >= today);
  return years.map(year => dayOf(`${year}`)).find(each => isRecordDate(each) && isOnSide(each)) ?? null;
}

/** True for an existing day in the form "2026-02-28". */
export function isRecordDate(text: string): boolean {
  if (!/^\d{4}-\d\d-\d\d$/.test(text)) return false;
  const day = new Date(`${text}T00:00:00Z`);
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(text);
}
