import type { AnswerCustomer } from "../answer/draftAnswer";
import type { DraftContext, DraftDetails, DraftProposal } from "../draft";
import type { Heard } from "../words/heard";
import { ASKED } from "../words/requests";
import { type IdentityKind, namedAnother, namedAnotherZoho, saidIdentity } from "./identity";
import { droppedCustomer, keptDetails } from "./keptDetails";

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
    } else if (isSaid(heard.all, value, kind, details[key] ?? current[key])) result[key] = value;
    else problems.push(`Left out the ${LABELS[kind]} “${value}”: it wasn't said.`);
  }
  const earlier = droppedCustomer(answer, before.zohoCustomer, calledOff, problems);
  const name = result.customerName ?? current.customerName;
  return { details: result, zohoCustomer: zohoCustomerOf(answer.zohoCustomer, earlier, name, heard, problems) };
}

/** "Her first name is Linh" makes "Nguyen" a longer name. */
function isSaid(heard: readonly string[], value: string, kind: IdentityKind, standing: string): boolean {
  const more = standing === "" ? value : value.replace(standing, "").trim();
  const isLonger = more !== value;
  return (
    saidIdentity(heard, value, kind, standing !== "" && !isLonger) ||
    (isLonger && kind !== "phone" && saidIdentity(heard, more, kind, true))
  );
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
  name: string,
  { asked, all, latest }: Heard,
  problems: string[],
): string | null {
  if (value === null) return earlier;
  if (value === earlier) return namedAnotherZoho(latest, value) ? null : earlier;
  if (asked(ASKED.zoho) && (value === name || saidIdentity(all, value, "name"))) return value;
  problems.push(`Left out the Zoho customer “${value}”: using one wasn't asked for.`);
  return earlier;
}
