import { drawingRules } from "./drawingRules";

/** The theme's own sheet in each document, and the rules that it was made of. */
const worn = new WeakMap<Document, { readonly css: string; readonly sheet: CSSStyleSheet }>();

/** Puts what a theme's own rules may do after all others of the document, or takes them out when there are none. */
export function adoptCustomCSS(document: Document, css: string): void {
  const before = worn.get(document);
  if (css === (before?.css ?? "")) return;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(stillWhenReduced(drawingRules(css)));
  const others = document.adoptedStyleSheets.filter(other => other !== before?.sheet);
  document.adoptedStyleSheets = css ? [...others, sheet] : others;
  worn.set(document, { css, sheet });
}

/**
 * Pictures may be animations. Each goes into a property that exists only while movement is wanted, and that the rules
 * can't set.
 */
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
