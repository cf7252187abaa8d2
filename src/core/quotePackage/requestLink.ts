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

/** What the service says now that the person didn't know when they decided on the amounts. */
export interface PackageNews {
  readonly news: PackageContext;
}

/**
 * Asks for a draft's link. An answer may have been lost, and the customer may have paid since, so it is looked up first
 * what is owed by now: nothing is asked for twice.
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
  return { link: await createCombinedLink(source.client, { organizationID, customerID, ...plan }, signal) };
}

/** The draft's plan as it is now, unless it has to be looked at again. */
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
  // Whose answer was lost asks for the very link that is there now.
  return planned.link || !hasChanged(draft, now) ? { planned } : { news };
}

/** Other amounts are left, or the customer has paid ahead or is owed more than before. */
function hasChanged(before: PackageDraft, now: PackageDraft): boolean {
  const figures = ({ planned }: PackageDraft) =>
    planned?.plan.quotes.map(({ estimateID, total, left }) => [estimateID, total, left]);
  const known = PackageDraft.deductibles(before);
  const hasMore = PackageDraft.deductibles(now).some(({ id, available }) =>
    available.gt(withID(known, id)?.available ?? Decimal.zero),
  );
  return hasMore || !deepEqual(figures(before), figures(now));
}
