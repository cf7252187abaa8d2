import { Format } from "../values/format";
import type { CheckLevel, SalesOrderCheck } from "./salesOrderCheck";
import { SalesOrderState } from "./salesOrderState";
import type { SalesOrderView } from "./salesOrderView";

/** A step of the checks, with the IDs and fixes by which its checks are known. */
const STAGES: readonly { readonly title: string; readonly about: readonly (string | null)[] }[] = [
  { title: "Retainer", about: ["retainer"] },
  { title: "Customer", about: ["contact", "email", "phone", "billing", "shipping"] },
  { title: "Delivery", about: ["deliveryMethod", "shipmentDate", "shippingCharge"] },
  { title: "Tax", about: ["tax"] },
];
/** Whatever is about none of these. */
const LAST_STAGE = "Order";
const WORST_FIRST: readonly CheckLevel[] = ["error", "warning", "pass"];

interface ReviewStage {
  readonly title: string;
  /** Null while nothing of it has been checked. */
  readonly level: CheckLevel | null;
}

export function isSubmitted({ state }: SalesOrderView): boolean {
  return state === "submitted";
}

/** What a person has to look at, or has looked at. */
export function issues({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return checks.filter(({ level }) => level !== "pass");
}

/** Somebody has passed over the error, or taken note of the warning. */
export function isSettled({ acknowledged }: SalesOrderView, { id, level, override }: SalesOrderCheck): boolean {
  return level === "error" ? override !== null : acknowledged.includes(id);
}

/** The passes about which the customer might be asked, the more important ones first. */
export function noted({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return ["strong", "info"].flatMap(note => checks.filter(check => check.note === note));
}

export function passed({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return checks.filter(({ level, note }) => level === "pass" && note === null);
}

/** Who may pass over an error. Null when nobody can, or somebody has. */
export function whoOverrides(view: SalesOrderView, check: SalesOrderCheck): "person" | "group" | null {
  const isOpen = check.level === "error" && check.overridable && !isSettled(view, check);
  if (!isOpen || isSubmitted(view)) return null;
  return view.canOverride ? "person" : "group";
}

/** Once the order is made, nothing stands in its way. */
export function stages(view: SalesOrderView): readonly ReviewStage[] {
  const titleOf = ({ id, fix }: SalesOrderCheck) =>
    STAGES.find(({ about }) => about.includes(fix) || about.includes(id))?.title ?? LAST_STAGE;
  return [...STAGES.map(({ title }) => title), LAST_STAGE].map(title => {
    const checks = view.checks.filter(check => titleOf(check) === title);
    const levels = checks.map(check => (isSubmitted(view) || isSettled(view, check) ? "pass" : check.level));
    return { title, level: WORST_FIRST.find(level => levels.includes(level)) ?? null };
  });
}

export function badge(view: SalesOrderView): { readonly level: CheckLevel; readonly text: string } {
  const { state } = view;
  const worst = isSubmitted(view) ? undefined : WORST_FIRST.find(level => openIssues(view, level) > 0);
  const isDone = state === "ready" || isSubmitted(view);
  return { level: worst ?? (isDone ? "pass" : "warning"), text: SalesOrderState.label(state) };
}

/** Why the quote can't be submitted as it is, to follow "Before submitting: ". Null when it can. */
export function whyNotReady(view: SalesOrderView): string | null {
  const [errors, warnings] = [openIssues(view, "error"), openIssues(view, "warning")];
  switch (view.state) {
    case "submitted":
      return "nothing is left to do";
    case "submitting":
      return "recheck the quote, whose sales order is being made";
    case "unchecked":
    case "checking":
      return "recheck the quote, which hasn't been checked to the end";
    case "unknown":
      return "update Tessan, which doesn't know how far this quote has got";
    default:
      if (errors) return `fix ${Format.counted(errors, "error")}`;
      return warnings ? `acknowledge ${Format.counted(warnings, "warning")}` : null;
  }
}

function openIssues(view: SalesOrderView, level: CheckLevel): number {
  return issues(view).filter(check => check.level === level && !isSettled(view, check)).length;
}
