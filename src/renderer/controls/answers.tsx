import type { ReactNode } from "react";
import { endOf, type Followed, follow, returnTo, stopsIn } from "./keptFocus";

interface AnswersProps {
  /** The notice's text. */
  readonly question: string;
  readonly children: ReactNode;
}

const LIST = new Intl.ListFormat("en-US", { type: "disjunction" });
/** Those of all notices on the page, the newest last. */
const groups = new Set<HTMLElement>();
/** What had the keyboard before one of them. */
let before: Followed | null = null;

/**
 * The buttons that answer a notice. The keyboard may be anywhere when that comes up, so F6 leads to them, and back. Whoever
 * listens hears so with the question. Another question has other buttons: an Enter for the one before answers none unread.
 */
export function Answers({ question, children }: AnswersProps) {
  return (
    <fieldset key={question} ref={offer} className="answers button-row unasked" aria-label={question}>
      <kbd className="key-cap">F6</kbd>
      {children}
    </fieldset>
  );
}

/** What F6 does. */
export function goToAnswers(): void {
  const newestFirst = [...groups].reverse();
  const place = newestFirst.findIndex(group => group.contains(document.activeElement));
  const [next] = newestFirst.slice(place + 1).flatMap(group => stopsIn(group));
  if (next) next.focus();
  else if (place >= 0) endOfVisit()?.focus();
}

/** What is read out after the questions in this text. */
export function answersTo(told: string): string {
  const asked = [...groups].filter(group => told.includes(group.ariaLabel ?? ""));
  const names = asked.flatMap(group => stopsIn(group)).map(button => button.ariaLabel ?? button.textContent);
  return names.length > 0 ? ` Press F6 for ${LIST.format(names)}.` : "";
}

function offer(group: HTMLElement | null): (() => void) | undefined {
  if (!group) return undefined;
  groups.add(group);
  markNext();
  group.addEventListener("focusin", visit);
  return () => {
    groups.delete(group);
    markNext();
    if (group.contains(document.activeElement)) queueMicrotask(goOn); // once they have gone
  };
}

/** Only there F6 leads. */
function markNext(): void {
  const all = [...groups];
  for (const group of all) group.toggleAttribute("data-next", group === all.at(-1));
}

function visit({ relatedTarget }: FocusEvent): void {
  if (!(relatedTarget instanceof Element) || relatedTarget.closest(".answers")) return;
  endOfVisit();
  before = follow(relatedTarget);
}

function endOfVisit(): HTMLElement | null {
  const element = before && endOf(before);
  before = null;
  return element;
}

/** Whoever has answered is where they were, unless the answer leads elsewhere. */
function goOn(): void {
  const element = endOfVisit();
  if (element && document.activeElement === document.body) returnTo(element);
}
