/** Words that go sooner are read by nobody else either. In milliseconds. */
const STANDS = 250;
/** What is due so soon after something else is told together with it, or it would cut that short. In milliseconds. */
const TOGETHER = 40;

interface Said {
  readonly text: string;
}

interface Due {
  readonly element: Element;
  readonly text: string;
}

/** What each element said when it was last looked at. */
const known = new WeakMap<Element, Said>();
let due: readonly Due[] = [];

/**
 * Whoever listens hears what the eye sees happen: an element with `data-news` is read out whenever its text has become
 * another one. "problem" says that something went wrong. One that is `hidden` is only heard.
 */
export function readNews(): void {
  new MutationObserver(look).observe(document, { subtree: true, childList: true, characterData: true });
}

/** Reads out what is put in it. It is there before any text is, since one that came with its text would stay silent. */
export function NewsRegion() {
  return <p className="spoken" role="status" />;
}

function look(): void {
  for (const element of document.querySelectorAll<HTMLElement>("[data-news]")) {
    const text = element.textContent;
    if (text === (known.get(element)?.text ?? "")) continue;
    const said: Said = { text };
    known.set(element, said);
    if (text !== "") setTimeout(readOut, STANDS, element, said);
  }
}

function readOut(element: HTMLElement, said: Said): void {
  if (!element.isConnected || known.get(element) !== said) return;
  if (due.length === 0) setTimeout(tell, TOGETHER);
  // biome-ignore lint/performance/useDomNodeTextContent: what stands on two lines is two sentences
  const text = element.hidden ? said.text : element.innerText.trim();
  due = [...due, { element, text: rowOf(element) + text }];
}

/** What has happened to one of several rows is told with its name. */
function rowOf(element: Element): string {
  const name = element.closest("li[aria-label]")?.ariaLabel;
  return name ? `${name}: ` : "";
}

/** The last region is that of the uppermost sheet. Nothing outside of it would be heard. */
function tell(): void {
  const region = [...document.querySelectorAll("[role=status]")].at(-1);
  const ofSheet = due.filter(({ element }) => region?.closest("dialog")?.contains(element));
  // What a sheet tells, the panel under it tells at the same moment in other words.
  const told = ofSheet.length > 0 ? ofSheet : due;
  const lines = told.flatMap(({ text }) => text.split("\n")).filter(line => line.trim() !== "");
  const text = [...new Set(lines)].map(asSentence).join(" ");
  due = [];
  // The same words again are news as well.
  if (region) region.textContent = region.textContent === text ? `${text}\u00a0` : text;
}

function asSentence(line: string): string {
  return /[.!?…:]$/.test(line) ? line : `${line}.`;
}
