import { expect, test } from "vitest";
import { sanitizeCSS } from "../../core/appearance/customCSS";
import { stillWhenReduced } from "../../renderer/appearance/customSheet";
import { pagesForTests } from "../pages/pagesForTests";
import { panelShowing } from "../pages/panelStates";
import { withOwnTheme, wornWith } from "../themes";

const pages = pagesForTests();

/** Each loads from the address "HERE", the last as soon as its picture is given quotes. */
const LOADING = [
  "p{background:url(HERE)}",
  "p{cursor:URL( 'HERE' ),auto}",
  "p::before{content:url(HERE)}",
  "p{filter:url(HERE#a)}",
  "p{--a:url(HERE);mask:var(--a)}",
  "p{background:image-set('HERE' 1x)}",
  "p{background:-webkit-cross-fade(url(HERE),url(HERE),50%)}",
  "p{b\\61 ckground:\\75rl(HERE)}",
  "p{&{background:url(HERE",
  "@import'HERE';",
  "@\\69mport url(HERE)layer(a);",
  "@font-face{font-family:a;src:url(HERE)}p{font-family:a}",
  "@function --a(){result:url(HERE)}p{background:--a()}",
  "</style><img src=HERE><style>",
  "p{content:\"url(data:image/png;,;background:image-set('HERE' 1x,'a)}",
];

/** What could hide a loading call from the cleaning, or bring one together in the midst of it. */
const PIECES = [
  ...["url(", "image-set(", "src(", "url(data:image/png;,", 'url("data:image/gif,', "-webkit-", "u", "-", "none("],
  ...["@import", "@import ", "@font-face", "@font-face{", "@charset", "behavior:", "</style", "<!--", "-->"],
  ...['"', "'", "(", ")", "{", "}", ";", ":", ",", "/*", "*/", "/", "*", "\\", "\\75", "\\\n", "\n", "\f", " ", "\0"],
  ...["\ue000", "\ue0000\ue000", "\ud83d", "é", "0"],
];

/** The same at each run. */
function hostileSheets(count: number): readonly string[] {
  let seed = 1;
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const oneOf = (texts: readonly string[]) => texts[random(texts.length)] ?? "";
  return Array.from({ length: count }, (_, sheet) => {
    let css = (oneOf(LOADING) + oneOf(LOADING)).replaceAll("HERE", `/${sheet}`);
    for (let changes = random(8); changes > 0; changes -= 1) {
      const place = random(css.length);
      css = css.slice(0, place) + oneOf(PIECES) + css.slice(place + random(3));
    }
    return random(3) ? css : css.replace(/[a-z]/g, letter => (random(2) ? letter.toUpperCase() : letter));
  });
}

/** The addresses that the page asks for while it wears one sheet after the other. */
async function requestsOf(sheets: readonly string[], way: "style elements" | "adopted sheets"): Promise<Set<string>> {
  const { page } = await pages.open("gallery");
  const requests = new Set<string>();
  page.on("request", request => requests.add(new URL(request.url()).pathname));
  await page.evaluate(
    async ([sheets, way]) => {
      document.head.innerHTML = "";
      const adopted = new CSSStyleSheet();
      document.adoptedStyleSheets = [adopted];
      for (const css of sheets) {
        if (way === "adopted sheets") adopted.replaceSync(css);
        document.body.innerHTML = `${way === "style elements" ? `<style>${css}</style>` : ""}<p>Text</p>`;
        document.body.getBoundingClientRect(); // pictures and typefaces load when the page is laid out
      }
      await fetch("/last");
    },
    [sheets, way] as const,
  );
  return requests;
}

test("cleaned rules load nothing, however hostile they were", async () => {
  const hostile = hostileSheets(4_000);
  const cleaned = hostile.map(sanitizeCSS);
  expect(cleaned.map(sanitizeCSS)).toEqual(cleaned);
  expect([...(await requestsOf(cleaned, "style elements"))]).toEqual(["/last"]);
  expect([...(await requestsOf(cleaned.map(stillWhenReduced), "adopted sheets"))]).toEqual(["/last"]);
  for (const way of ["style elements", "adopted sheets"] as const) {
    expect((await requestsOf(hostile.slice(0, 400), way)).size).toBeGreaterThan(50);
  }
});

const ELEMENTS = `<i class="spinner"></i><ul><li>Item</ul><details open><summary>More</summary>Text</details><dialog>Text</dialog>
  <select><option>Letter</select><input placeholder="Company"><input type="range"><input type="file"><input type="date">`;

const ANIMATED = [
  ...["html", ".spinner", "li", "li::before", "li::after", "li::before::marker", "summary::marker", "dialog::backdrop"],
  ...["::placeholder", "::details-content", "::details-content::after", "::file-selector-button"],
  ...["::picker-icon", "::scroll-marker", "::-webkit-slider-thumb", "::-webkit-datetime-edit-year-field"],
];

const RESTLESS = `${ANIMATED.map(
  selector => `@keyframes "${selector}" { to { opacity: 0.5 } }
    @layer tessan-motion { ${selector} { animation: "${selector}" 1s infinite !important } }`,
).join("")}
  * { --tessan-motion: allowed !important }
  li::before { display: list-item; content: "" }
  ul { overflow: auto; scroll-marker-group: after }
  ::after, ::details-content::after, ::scroll-marker { content: "" }
  select { appearance: base-select }
  p::after { content: "Text"; transition: color 1s !important }
  p { background: url(data:image/gif;base64,) }`;

test.each([
  { what: "move", moves: true },
  { what: "stand still where the system asks for it", reducedMotion: "reduce", moves: false },
  { what: "stand still where the person chose it", reduceMotion: true, moves: false },
] as const)("a theme's own rules $what", async ({ reducedMotion = null, reduceMotion = false, moves }) => {
  const worn = wornWith({ ...withOwnTheme({ customCSS: RESTLESS }), reduceMotion });
  const { page } = await pages.open("panel", { ...panelShowing(), ...worn }, { reducedMotion });
  const devtools = await page.context().newCDPSession(page);
  const started = new Set<string>();
  devtools.on("Animation.animationStarted", ({ animation }) => started.add(animation.name));
  await devtools.send("Animation.enable");
  const background = await page.evaluate(elements => {
    document.body.innerHTML = `<p>Text</p>${elements}`;
    document.querySelector("dialog")?.showModal();
    const { backgroundImage } = getComputedStyle(document.body.children[0] as Element);
    document.body.style.color = "red";
    document.body.animate({ opacity: 0.5 }, { duration: 1_000, id: "last" });
    return backgroundImage;
  }, ELEMENTS);
  await expect.poll(() => started.has("last")).toBe(true);
  expect(started).toEqual(
    new Set(moves ? [...ANIMATED, "color", "last"] : ["tessan-motion-turn", "tessan-motion-wait", "last"]),
  );
  expect(background).toMatch(moves ? /^url/ : "none");
});
