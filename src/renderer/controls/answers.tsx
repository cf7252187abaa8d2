import type { ReactNode } from "react";
import { endOf, type Followed, follow, returnTo, stopsIn } from "./keptFocus";

interface AnswersProps {
  /**
   * Text of the notice, or a part of it. Must be an exact copy, or screen readers don't mention that F6 leads to the
   * buttons.
   */
  readonly question: string;
  readonly children: ReactNode;
}

const LIST = new Intl.ListFormat("en-US", { type: "disjunction" });
/** Button groups of all notices on the page, newest last. */
const groups = new Set<HTMLElement>();
/** Element that had the focus before the focus moved to a notice's buttons. */
let before: Followed | null = null;

/**
 * Buttons of a notice, such as Yes and No. A new question gets new buttons, so that an Enter for the old question can't
 * answer it.
 */
export function Answers({ question, children }: AnswersProps) {
  return (
    <fieldset key={question} ref={offer} className="answers button-row unasked" aria-label={question}>
      <kbd className="key-cap">F6</kbd>
      {children}
    </fieldset>
  );
}

/**
 * Handles F6. Moves the focus to the newest notice, with each further press to an older one, and finally back to where
 * it was.
 */
export function goToAnswers(): void {
  const newestFirst = [...groups].reverse();
  const place = newestFirst.findIndex(group => group.contains(document.activeElement));
  const [next] = newestFirst.slice(place + 1).flatMap(group => stopsIn(group));
  if (next) next.focus();
  else if (place >= 0) endOfVisit()?.focus();
}

/** Hint for screen readers, such as " Press F6 for Yes or No." Empty if `told` contains no notice with buttons. */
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
    if (group.contains(document.activeElement)) queueMicrotask(goOn); // after the buttons were removed
  };
}

/** Shows the F6 hint only on the newest notice, where F6 goes first. */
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

/** Returns the focus to where it was before the user moved it to a notice. Called when that notice has disappeared. */
function goOn(): void {
  const element = endOfVisit();
  if (element && document.activeElement === document.body) returnTo(element);
}
