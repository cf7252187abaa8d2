import { Format } from "../values/format";
import type { CheckLevel, SalesOrderCheck } from "./salesOrderCheck";
import { SalesOrderState } from "./salesOrderState";
import type { SalesOrderView } from "./salesOrderView";

/**
 * Groups in which the checks of a quote are displayed. `about`: IDs of the checks, and fields that they ask the user to
 * correct.
 */
const STAGES: readonly { readonly title: string; readonly about: readonly (string | null)[] }[] = [
  { title: "Retainer", about: ["retainer"] },
  { title: "Customer", about: ["contact", "email", "phone", "billing", "shipping"] },
  { title: "Delivery", about: ["deliveryMethod", "shipmentDate", "shippingCharge"] },
  { title: "Tax", about: ["tax"] },
];
/** Group of the checks that belong to no other group. */
const LAST_STAGE = "Order";
const WORST_FIRST: readonly CheckLevel[] = ["error", "warning", "pass"];

interface ReviewStage {
  readonly title: string;
  /** Worst result in this group of checks. Null if the group has no checks. */
  readonly level: CheckLevel | null;
}

export function isSubmitted({ state }: SalesOrderView): boolean {
  return state === "submitted";
}

/** Errors and warnings, even if they were overridden or acknowledged. */
export function issues({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return checks.filter(({ level }) => level !== "pass");
}

/** True if the error was overridden, or the warning acknowledged. */
export function isSettled({ acknowledged }: SalesOrderView, { id, level, override }: SalesOrderCheck): boolean {
  return level === "error" ? override !== null : acknowledged.includes(id);
}

/** Passed checks that have a note for the user. Important notes come first. */
export function noted({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return ["strong", "info"].flatMap(note => checks.filter(check => check.note === note));
}

export function passed({ checks }: SalesOrderView): readonly SalesOrderCheck[] {
  return checks.filter(({ level, note }) => level === "pass" && note === null);
}

/** Who may override an error: this user, or only the override group. Null if nobody can, or if it was overridden already. */
export function whoOverrides(view: SalesOrderView, check: SalesOrderCheck): "person" | "group" | null {
  const isOpen = check.level === "error" && check.overridable && !isSettled(view, check);
  if (!isOpen || isSubmitted(view)) return null;
  return view.canOverride ? "person" : "group";
}

/**
 * Worst result in each group of the quote's checks. Once the sales order has been created, all groups are shown as
 * passed.
 */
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

/** Reason why the checks prevent a submission, to complete "Before submitting: …". Null if they don't. */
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
