import { isAimedElsewhere } from "./presses";

/** How something stands, or why it was refused. */
const OUTCOME = "[data-outcome], [data-news=problem]";
/**
 * What is pressed in one has its outcome there, also the answer to a question that it asks. A record's foot may be for one of
 * its sections.
 */
const PLACE = "[data-row], .detail-section, .record:has(.detail-step:not(:empty))";

/** Where the person has pressed something last, until they do anything else. */
let place: Element | null = null;
/** What stood there when they had last seen it. */
let seen = new Map<Element, string>();
/** What they have been told elsewhere, and want to see where it stands. */
let wanted: string | null = null;

/**
 * Whoever presses something sees what has become of it: each `data-outcome` and each problem that changes in the same place
 * comes into sight, for as long as the person waits for it. If there isn't room for all, a problem comes first, and then what
 * stands first.
 */
export function keepOutcomeInSight(): void {
  const options = { capture: true, passive: true };
  for (const act of ["pointerdown", "keydown", "wheel"]) document.addEventListener(act, goOn, options);
  document.addEventListener("click", press, options);
  const changes = new MutationObserver(() => (place || wanted) && queueMicrotask(look)); // once the keyboard is where it belongs
  changes.observe(document, { subtree: true, childList: true, characterData: true });
}

/** The same for a sentence, once its record is there. */
export function leadTo(text: string): void {
  wanted = text;
}

/** Where a sentence stands that is told elsewhere as "Refund of INV-501: The card expired." */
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
    show(sentence?.closest("[data-outcome]") ?? sentence); // With what it is about, such as the amount.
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
