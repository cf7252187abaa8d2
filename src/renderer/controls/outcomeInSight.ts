import { isAimedElsewhere } from "./presses";

/** Elements that display a status or an error message. */
const OUTCOME = "[data-outcome], [data-news=problem]";
/** Part of the page with a button and its messages: a row, a section, or the whole record for buttons in its footer. */
const PLACE = "[data-row], .detail-section, .record:has(.detail-step:not(:empty))";

/** Container of the button that the user pressed last. Null after any other action. */
let place: Element | null = null;
/** Text of each status and error message when the user last saw it. */
let seen = new Map<Element, string>();
/** Error message from a notice that the user has clicked. The page scrolls to it once its record is displayed. */
let wanted: string | null = null;

/** Scrolls to status and error messages that change after a button press. Stops at the user's next action. */
export function keepOutcomeInSight(): void {
  const options = { capture: true, passive: true };
  for (const act of ["pointerdown", "keydown", "wheel"]) document.addEventListener(act, goOn, options);
  document.addEventListener("click", press, options);
  const changes = new MutationObserver(() => (place || wanted) && queueMicrotask(look)); // after the focus has moved
  changes.observe(document, { subtree: true, childList: true, characterData: true });
}

/** Scrolls to an error message as soon as its record is displayed. */
export function leadTo(text: string): void {
  wanted = text;
}

/**
 * Finds the elements that display a message. For the notice "Refund of INV-501: The card expired.", finds the elements
 * with "The card expired."
 */
export function placesOf(text: string): readonly Element[] {
  const sentence = text.replace(/^[^:]*: /, "");
  const places: Element[] = [];
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (nodes.nextNode()) {
    const { nodeValue, parentElement } = nodes.currentNode;
    if (!nodeValue?.includes(sentence)) continue;
    if (parentElement?.closest(".panel-body, dialog") && !parentElement.closest(".spoken")) places.push(parentElement);
  }
  return places;
}

function goOn(event: Event): void {
  if (!(event instanceof KeyboardEvent && event.repeat)) place = wanted = null;
}

function press({ target }: Event): void {
  place = target instanceof Element ? (target.closest(PLACE) ?? target.closest("dialog")) : null;
  seen = new Map(outcomes().map(outcome => [outcome, outcome.textContent]));
}

function outcomes(): readonly Element[] {
  return [...(place?.querySelectorAll(OUTCOME) ?? [])];
}

function look(): void {
  if (wanted && !isAimedElsewhere()) {
    const [sentence] = placesOf(wanted);
    show(sentence?.closest("[data-outcome]") ?? sentence); // Includes what the message is about, such as the amount.
  }
  const news = outcomes().filter(outcome => seen.get(outcome) !== outcome.textContent);
  if (news.length === 0 || isAimedElsewhere()) return;
  for (const outcome of news) seen.set(outcome, outcome.textContent);
  const isProblem = (outcome: Element) => outcome.matches("[data-news]");
  const lastFirst = news.toReversed();
  for (const outcome of [...lastFirst.filter(each => !isProblem(each)), ...lastFirst.filter(isProblem)]) {
    show(outcome);
  }
}

function show(element: Element | undefined): void {
  element?.scrollIntoView({ block: "nearest", behavior: "instant" });
}
