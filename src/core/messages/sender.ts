import type { PictureCompany, SalesRep } from "../quotePicture/picture";
import { deepEqual } from "../values/equal";
import { joinPresent, splitAtFirst, trim } from "../values/text";

/** Company and salesperson that sign a message. */
export interface Sender {
  readonly company: PictureCompany;
  readonly rep: SalesRep | null;
  /** True if the user's account couldn't be read, so `rep` may be missing or outdated. */
  readonly isRepUnknown?: boolean;
}

/** Company name for use in a sentence, or "us" if none is set. */
export function companyName({ company }: Sender): string {
  return trim(company.name) || "us";
}

export function callLine({ company, rep }: Sender): string {
  const who = rep?.phone && firstName(rep) ? ` ${firstName(rep)} at` : "";
  const phone = rep?.phone || trim(company.phone);
  return `Reply here${phone && ` or call${who} ${phone}`} with any questions.`;
}

/** Signature at the end of a text message, such as " – Ann Lee, Smith Cabinets". */
export function textSignature({ company, rep }: Sender): string {
  return rep?.name ? ` – ${joinPresent([rep.name, trim(company.name)], ", ")}` : "";
}

export function emailSignature({ company, rep }: Sender): string {
  const name = trim(company.name);
  if (!rep) return name;
  const title = rep.name ? `${rep.name}\n${joinPresent(["Sales rep", name], ", ")}` : name;
  return joinPresent([title, joinPresent([rep.phone, rep.email], " · ")], "\n");
}

/** Asks the user to check a message if the salesperson's details changed after it was filled in. Null if unchanged. */
export function repProblem(filledIn: Sender, now: Sender): string | null {
  if (deepEqual(filledIn.rep, now.rep)) return null;
  return `${repNews(now)} Check the call line and signature, then send again.`;
}

function repNews({ rep, isRepUnknown }: Sender): string {
  if (isRepUnknown) return "Your Quorvel account couldn't be read, so Tessan doesn't know your contact for certain.";
  const what = rep ? "changed in" : "was removed from";
  return `Your contact ${what} your Quorvel account since this message was filled in.`;
}

function firstName({ name }: SalesRep): string {
  return splitAtFirst(name, " ")[0];
}
