import { expect, test } from "vitest";
import { sanitizeCSS } from "../../core/appearance/customCSS";
import { stillWhenReduced } from "../../renderer/appearance/customSheet";
import { Chance } from "../badDay/chance";
import { pagesForTests } from "../pages/pagesForTests";
import { LARGEST_PICTURE, withOwnTheme, wornWith } from "../records/themes";
import { panelShowing } from "../states/panelStates";

const pages = pagesForTests();

/** Rules that load the address HERE. The last does so only if cleaning adds quotes to its picture's URL. */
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

/** Fragments that could hide a loading rule from the cleaning, or form a new rule during it. */
const PIECES = [
  ...["url(", "image-set(", "src(", "url(data:image/png;,", 'url("data:image/gif,', "-webkit-", "u", "-", "none("],
  ...["@import", "@import ", "@font-face", "@font-face{", "@charset", "behavior:", "</style", "<!--", "-->"],
  ...['"', "'", "(", ")", "{", "}", ";", ":", ",", "/*", "*/", "/", "*", "\\", "\\75", "\\\n", "\n", "\f", " ", "\0"],
  ...["\ue000", "\ue0000\ue000", "\ud83d", "é", "0"],
];

/** Returns the same random style sheets in every run. */
function hostileSheets(count: number): readonly string[] {
  const chance = new Chance(1);
  const random = (below: number) => chance.below(below);
  const oneOf = (texts: readonly string[]) => chance.one(texts);
  return Array.from({ length: count }, (_, sheet) => {
    let css = (oneOf(LOADING) + oneOf(LOADING)).replaceAll("HERE", `/${sheet}`);
    for (let changes = random(8); changes > 0; changes -= 1) {
      const place = random(css.length);
      css = css.slice(0, place) + oneOf(PIECES) + css.slice(place + random(3));
    }
    return random(3) ? css : css.replace(/[a-z]/g, letter => (random(2) ? letter.toUpperCase() : letter));
  });
}

/** Paths that a page requests while the style sheets are applied one by one. */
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
        document.body.getBoundingClientRect(); // Forces a layout, which loads pictures and fonts.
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

test.each([
  { what: "shows", shown: /^url/ },
  { what: "may be an animation, and goes where the system asks for stillness", reducedMotion: "reduce", shown: "none" },
  { what: "may be an animation, and goes where the person wants stillness", reduceMotion: true, shown: "none" },
] as const)("a picture in a theme's own rules $what", async ({ reducedMotion = null, reduceMotion = false, shown }) => {
  const customCSS = `body { background: url(${LARGEST_PICTURE.slice(0, 64)}) }`;
  const worn = wornWith({ ...withOwnTheme({ customCSS }), reduceMotion });
  const { page } = await pages.open("panel", { ...panelShowing(), ...worn }, { reducedMotion });
  expect(await page.evaluate(() => getComputedStyle(document.body).backgroundImage)).toMatch(shown);
});
