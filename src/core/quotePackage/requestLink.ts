import { checkCancellation } from "../http/http";
import { readOwedPackage } from "../owed/owedReads";
import type { OwedSource } from "../owed/quoteOwed";
import type { PaymentLink } from "../paymentLinks/paymentLink";
import { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { withID } from "../values/lists";
import type { AskedPackage, PackageContext } from "./packageContext";
import { PackageDraft } from "./packageDraft";
import { createCombinedLink } from "./packageRoutes";

/** Data of a package that has changed since the user last saw it, so that they have to check the amounts again. */
export interface PackageNews {
  readonly news: PackageContext;
}

/**
 * Requests the payment link for a draft. Reads the latest amounts first, because the customer may have paid meanwhile.
 * After an error, checks whether the link was made although its response was lost.
 */
export async function requestLink(
  source: OwedSource,
  asked: AskedPackage,
  draft: PackageDraft,
): Promise<PackageNews | { readonly link: PaymentLink }> {
  const now = await readPlanned(source, asked, draft);
  if ("news" in now) return now;
  const { plan, link } = now.planned;
  if (link && link.state !== "creating") return { link };
  const { organizationID, customerID } = asked;
  const { signal } = source.books;
  try {
    return { link: await createCombinedLink(source.client, { organizationID, customerID, ...plan }, signal) };
  } catch (error) {
    checkCancellation(signal);
    const after = await readPlanned(source, asked, draft).catch(() => null);
    if (after && "news" in after) return after;
    const made = after?.planned.link;
    if (made && made.state !== link?.state) return { link: made };
    throw error;
  }
}

/**
 * Loads what the customer owes for the combined quotes. Returns the amounts as `news` if the user has to check them
 * again.
 */
export async function readPlanned(
  source: OwedSource,
  asked: AskedPackage,
  draft: PackageDraft,
): Promise<PackageNews | { readonly planned: NonNullable<PackageDraft["planned"]> }> {
  const news = await readOwedPackage(source, asked);
  checkCancellation(source.books.signal);
  const now = PackageDraft.renewed(draft, news);
  const { planned } = now;
  if (!planned || PackageDraft.problems(now).length > 0) return { news };
  // If a payment link with exactly these amounts exists, the user needn't check them again. Its response may have been
  // lost.
  return planned.link || !hasChanged(draft, now) ? { planned } : { news };
}

/** True if the total or unpaid amount of a quote has changed, or if more money can be deducted than before. */
function hasChanged(before: PackageDraft, now: PackageDraft): boolean {
  const figures = ({ planned }: PackageDraft) =>
    planned?.plan.quotes.map(({ estimateID, total, left }) => [estimateID, total, left]);
  const known = PackageDraft.deductibles(before);
  const hasMore = PackageDraft.deductibles(now).some(({ id, available }) =>
    available.gt(withID(known, id)?.available ?? Decimal.zero),
  );
  return hasMore || !deepEqual(figures(before), figures(now));
}
