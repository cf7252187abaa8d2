import { checkCancellation } from "../http/http";
import type { PaymentLink } from "../paymentLinks/paymentLink";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { deepEqual } from "../values/equal";
import type { AskedPackage, PackageContext } from "./packageContext";
import type { PackagePlan } from "./packagePlan";
import { createCombinedLink, readPackage } from "./packageRoutes";
import { areSameTerms } from "./packageTerms";

/** The link, or what the service says now that the person didn't know when they decided on the amounts. */
export type LinkAnswer = { readonly link: PaymentLink } | { readonly news: PackageContext };

/**
 * Asks for a plan's link. An answer may have been lost, and the customer may have paid since, so the service is asked
 * first what there is by now: nothing is asked for twice.
 */
export async function requestLink(
  client: PlandrelClient,
  asked: AskedPackage,
  { context, plan }: { readonly context: PackageContext; readonly plan: PackagePlan },
  signal: AbortSignal,
): Promise<LinkAnswer> {
  const now = await readPackage(client, asked);
  checkCancellation(signal);
  const { link } = now;
  const isAskedFor = link?.combined && areSameTerms(link.combined, plan);
  if (isAskedFor && link.state !== "creating") return { link };
  if (!isAskedFor && hasChanged(context, now)) return { news: now };
  const { organizationID, customerID } = asked;
  return { link: await createCombinedLink(client, { organizationID, customerID, ...plan }, signal) };
}

function hasChanged(before: PackageContext, now: PackageContext): boolean {
  const seen = ({ quotes, deductibles, blocks, link }: PackageContext) => [quotes, deductibles, blocks, link?.id];
  return !deepEqual(seen(before), seen(now));
}
