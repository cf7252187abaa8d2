import type { DraftContext, DraftDetails, DraftProposal } from "./draft";
import type { AnswerCustomer } from "./draftAnswer";
import type { Heard } from "./heard";
import { droppedCustomer, keptDetails } from "./rules/keptDetails";
import { type IdentityKind, namedAnother, namedAnotherZoho, saidIdentity } from "./said/identity";
import { ASKED } from "./said/requests";

const KINDS = [
  ["customerName", "name"],
  ["phone", "phone"],
  ["project", "project"],
] as const satisfies readonly (readonly [keyof DraftDetails, IdentityKind])[];
const LABELS: Readonly<Record<IdentityKind, string>> = { name: "name", phone: "phone number", project: "project" };

/** Who the quote is for. */
export function draftedDetails(
  { quote: { sheet } }: DraftContext,
  answer: AnswerCustomer,
  before: DraftProposal,
  heard: Heard,
  problems: string[],
): Pick<DraftProposal, "details" | "zohoCustomer"> {
  const { calledOff, unchanged } = heard;
  const current = { customerName: sheet.prospectName, phone: sheet.phone, project: sheet.project };
  const { details, cleared } = keptDetails(answer, before.details, current, calledOff, unchanged, problems);
  const result = { ...details };
  for (const [key, kind] of KINDS) {
    const value = answer[kind];
    if (value === null || value === cleared[key] || value === details[key]) {
      if (isOutdated(details[key], kind, value, heard)) delete result[key];
    } else if (saidIdentity(heard.all, value, kind, Boolean(details[key] ?? current[key]))) result[key] = value;
    else problems.push(`Left out the ${LABELS[kind]} “${value}”: it wasn't said.`);
  }
  const earlier = droppedCustomer(answer, before.zohoCustomer, calledOff, problems);
  return { details: result, zohoCustomer: zohoCustomerOf(answer.zohoCustomer, earlier, heard, problems) };
}

/** The answer holds on to a value in whose place another was said. */
function isOutdated(
  value: string | undefined,
  kind: IdentityKind,
  answered: string | null,
  { latest }: Heard,
): boolean {
  return Boolean(value) && answered === value && namedAnother(latest, value ?? "", kind);
}

function zohoCustomerOf(
  value: string | null,
  earlier: string | null,
  { asked, all, latest }: Heard,
  problems: string[],
): string | null {
  if (value === null) return earlier;
  if (value === earlier) return namedAnotherZoho(latest, value) ? null : earlier;
  if (asked(ASKED.zoho) && saidIdentity(all, value, "name")) return value;
  problems.push(`Left out the Zoho customer “${value}”: using one wasn't asked for.`);
  return earlier;
}
