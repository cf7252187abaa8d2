import type { Decimal } from "./decimal";

export const numberLocale = "en-US";

const MISSING = "—";
const DATE_STYLES = {
  long: { dateStyle: "long", timeStyle: "short" },
  short: { dateStyle: "medium", timeStyle: "short" },
  day: { dateStyle: "medium" },
  longDay: { dateStyle: "long" },
} as const;
const MONTHS = ["Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"];
const numberFormats = new Map<string, Intl.NumberFormat>();
const dateFormats = new Map<string, Intl.DateTimeFormat>();

/** Formats numbers, amounts and times for the user. Never throws, even if the data is invalid. */
export const Format = {
  /** "$1,600.00". Returns a dash for a missing amount, and a plain number if the currency code is empty. */
  price(amount: Decimal | null, currencyCode: string, precision = 2): string {
    if (!amount) return MISSING;
    const isCurrency = /^[a-z]{3}$/i.test(currencyCode);
    const format = kept(numberFormats, `${isCurrency ? currencyCode : ""}${precision}`, () => {
      const places = precision >= 0 && precision <= 20 ? precision : 2;
      return new Intl.NumberFormat(numberLocale, {
        ...(isCurrency ? { style: "currency", currency: currencyCode } : {}),
        minimumFractionDigits: places,
        maximumFractionDigits: places,
        signDisplay: "negative",
      });
    });
    const text = format.format(intlString(amount));
    return isCurrency || currencyCode === "" ? text : `${text} ${currencyCode}`;
  },

  /** Unit price with up to six decimals, such as "$1.125". */
  rate(amount: Decimal | null, currencyCode: string, precision = 2): string {
    const decimals = amount?.rounded(6).places ?? 0;
    return Format.price(amount, currencyCode, decimals === 0 ? precision : Math.max(decimals, precision, 2));
  },

  /** "1600.00", for input fields and plain text. Has at least two decimals. */
  amountText(amount: Decimal): string {
    const [whole = "", fraction = ""] = amount.toString().split(".");
    return `${whole}.${fraction.padEnd(2, "0")}`;
  },

  roundedAmount(amount: Decimal): Decimal {
    return amount.rounded(2, "plain");
  },

  quantity(amount: Decimal | null, missing = MISSING): string {
    return amount?.toString() ?? missing;
  },

  /** Number with its noun, such as "1 line" or "1,200 lines". */
  counted(count: number, noun: string): string {
    return `${count.toLocaleString(numberLocale)} ${noun}${count === 1 ? "" : "s"}`;
  },

  /** "2026-01-05T15:04:00Z" */
  iso8601(time: number): string {
    return isMoment(time) ? new Date(time).toISOString().replace(/\.\d+Z$/, "Z") : MISSING;
  },

  /** "January 5, 2026 at 3:04 PM" */
  dateTime(time: number): string {
    return dateText(time, "long");
  },

  /** "Jan 5, 2026" */
  dateShort(time: number): string {
    return dateText(time, "day");
  },

  /** "January 5, 2026" */
  dateLong(time: number): string {
    return dateText(time, "longDay");
  },

  /** "Jan 5, 2026, 3:04 PM" */
  dateTimeShort(time: number): string {
    return dateText(time, "short");
  },

  /** "2:41 PM" today, "Nov 30, 2:41 PM" on any other day. */
  clockTime(time: number, now: number): string {
    if (!isMoment(time)) return MISSING;
    const [date, today] = [new Date(time), new Date(now)];
    const [hours, minutes] = [date.getHours(), String(date.getMinutes()).padStart(2, "0")];
    const text = `${hours % 12 || 12}:${minutes} ${hours < 12 ? "AM" : "PM"}`;
    const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
    const isToday = year === today.getFullYear() && month === today.getMonth() && day === today.getDate();
    return isToday ? text : `${MONTHS[month]} ${day}, ${text}`;
  },
};

/** Text that `Intl` formats exactly. A number would be rounded. */
export function intlString(value: Decimal): Intl.StringNumericLiteral {
  return value.toString() as Intl.StringNumericLiteral;
}

function dateText(time: number, style: keyof typeof DATE_STYLES): string {
  if (!isMoment(time)) return MISSING;
  return kept(dateFormats, style, () => new Intl.DateTimeFormat(numberLocale, DATE_STYLES[style])).format(time);
}

function isMoment(time: number): boolean {
  return !Number.isNaN(new Date(time).getTime());
}

/** Reuses formats, because creating one takes as long as formatting hundreds of numbers. */
function kept<Made>(formats: Map<string, Made>, key: string, make: () => Made): Made {
  const format = formats.get(key) ?? make();
  formats.set(key, format);
  return format;
}
