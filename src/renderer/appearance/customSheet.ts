import { drawingRules } from "./drawingRules";

/** Style sheet with the theme's own CSS in each document, and the CSS it was made from. */
const worn = new WeakMap<Document, { readonly css: string; readonly sheet: CSSStyleSheet }>();

/** Adds the allowed part of a theme's own CSS to the document, after all other styles. Replaces the previous theme's CSS. */
export function adoptCustomCSS(document: Document, css: string): void {
  const before = worn.get(document);
  if (css === (before?.css ?? "")) return;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(stillWhenReduced(drawingRules(css)));
  const others = document.adoptedStyleSheets.filter(other => other !== before?.sheet);
  document.adoptedStyleSheets = css ? [...others, sheet] : others;
  worn.set(document, { css, sheet });
}

/** Hides the pictures in a theme's CSS if the user wants reduced motion, because they may be animated. */
export function stillWhenReduced(css: string): string {
  const properties: string[] = [];
  const rules = css.replace(/url\([^()]*\)/gi, picture => {
    const name = `--tessan-theme-image-${properties.length}`;
    properties.push(`${name}: ${picture};`);
    return `var(${name}, none)`;
  });
  return `@media (prefers-reduced-motion: no-preference) { :root:not([data-motion="reduced"]) { ${properties.join(" ")} } }
${rules}`;
}
