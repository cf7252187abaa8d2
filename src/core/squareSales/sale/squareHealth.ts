import { Format, numberLocale } from "../../values/format";
import { type JSONObject, objectValue } from "../../values/json";
import { joinPresent } from "../../values/text";
import { fieldText } from "../../zoho/fields";
import { fieldCurrency, fieldWhole, listOf } from "./squareFields";
import { money } from "./squareMoney";

const TITLES = {
  green: "Square sales are in Books",
  amber: "Square sales need a look",
  red: "Square sales aren't being recorded",
};

/** Status of the service's import of Square sales into Zoho Books. */
export interface SquareHealth {
  readonly level: keyof typeof TITLES;
  /** True if the import is switched on and records sales in Books automatically. */
  readonly isLive: boolean;
  readonly reasons: readonly string[];
  readonly checkedAt: number | null;
  /** Time when the service last reached both Square and Zoho Books, in ms since 1970. Null if it never has. */
  readonly succeededAt: number | null;
  /** Time of the last daily check of all sales, in ms since 1970. */
  readonly sweptAt: number | null;
  readonly openReviews: number;
  readonly oldestReview: number | null;
  /** Requests that the service has made to Zoho today, and its daily limit. */
  readonly zohoCalls: number;
  readonly zohoBudget: number;
  readonly payouts: readonly SquarePayout[];
}

interface SquarePayout {
  readonly id: string;
  readonly amount: number;
  readonly currency: string;
  readonly arrivalDate: string | null;
  /** Status as named by the service, such as "reconciled" or "manual". */
  readonly status: string;
}

export const SquareHealth = {
  title: ({ level }: SquareHealth): string => TITLES[level],

  /** Warning for the panel that sales aren't being recorded. Null if they are, or if the import isn't switched on. */
  warning(health: SquareHealth | null): string | null {
    if (health?.level !== "red" || !health.isLive) return null;
    return joinPresent([`${TITLES.red}.`, health.reasons[0] ?? ""], " ");
  },

  note: ({ isLive }: SquareHealth): string | null =>
    isLive ? null : "The Square import isn't live yet: nothing is posted to Zoho Books automatically.",

  lines(health: SquareHealth): readonly string[] {
    const { reasons, openReviews, oldestReview, zohoCalls, zohoBudget } = health;
    const oldest = oldestReview === null ? "" : `, oldest ${Format.dateTime(oldestReview)}`;
    const [calls, budget] = [zohoCalls, zohoBudget].map(count => count.toLocaleString(numberLocale));
    return [
      ...reasons,
      openReviews === 0 ? "Nothing in review" : `${openReviews} in review${oldest}`,
      `Zoho calls today: ${calls} of ${budget}`,
      checkLine(health),
    ];
  },

  /** "2026-12-03 · $106.25" */
  payoutLabel: ({ arrivalDate, amount, currency }: SquarePayout): string =>
    `${arrivalDate ?? "Payout"} · ${money(amount, currency)}`,

  payoutStatus: ({ status }: SquarePayout): string => status.replaceAll("_", " "),

  isSettled: ({ status }: SquarePayout): boolean => status === "reconciled" || status === "manual",
};

/**
 * Reads from the service's response the status of the import of Square sales into Zoho Books. Null if `level` is
 * missing or unknown.
 */
export function squareHealth(row: JSONObject): SquareHealth | null {
  const { level } = row;
  if (level !== "green" && level !== "amber" && level !== "red") return null;
  const [reviews, zoho] = [objectValue(row.reviews), objectValue(row.zoho)];
  return {
    level,
    isLive: row.live === true,
    reasons: listOf(row.reasons, reason => fieldText(reason) || null),
    checkedAt: fieldWhole(row.checkedAt),
    succeededAt: fieldWhole(row.lastOkAt),
    sweptAt: fieldWhole(row.lastSweepAt),
    openReviews: fieldWhole(reviews?.open) ?? 0,
    oldestReview: fieldWhole(reviews?.oldest),
    zohoCalls: fieldWhole(zoho?.calls) ?? 0,
    zohoBudget: fieldWhole(zoho?.budget) ?? 0,
    payouts: listOf(row.payouts, squarePayout),
  };
}

function squarePayout(value: unknown): SquarePayout | null {
  const row = objectValue(value);
  const [id, amount] = [fieldText(row?.payoutId), fieldWhole(row?.amount)];
  if (!row || !id || amount === null) return null;
  const [currency, arrivalDate] = [fieldCurrency(row.currency), fieldText(row.arrivalDate) || null];
  return { id, amount, currency, arrivalDate, status: fieldText(row.status) };
}

function checkLine({ checkedAt, succeededAt, sweptAt }: SquareHealth): string {
  const timeText = (time: number | null) => (time === null ? "never" : Format.dateTime(time));
  const parts = [
    `Last check ${timeText(checkedAt)}`,
    succeededAt === checkedAt ? "" : `last successful ${timeText(succeededAt)}`,
    sweptAt === null ? "" : `last daily sweep ${timeText(sweptAt)}`,
  ];
  return joinPresent(parts, " · ");
}
