/** The theme's own sheet in each document, and the rules that it was made of. */
const worn = new WeakMap<Document, { readonly css: string; readonly sheet: CSSStyleSheet }>();

/** Being in a layer, it outranks what the block around it calls important. */
const STILL = `@layer { @container not style(--tessan-motion: allowed) {
  animation: none !important; transition: none !important; scroll-behavior: auto !important } } `;

/** Puts a theme's own rules after all others of the document, or takes them out when there are none. */
export function adoptCustomCSS(document: Document, css: string): void {
  const before = worn.get(document);
  if (css === (before?.css ?? "")) return;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(stillWhenReduced(css));
  const others = document.adoptedStyleSheets.filter(other => other !== before?.sheet);
  document.adoptedStyleSheets = css ? [...others, sheet] : others;
  worn.set(document, { css, sheet });
}

/**
 * Cleaned rules in which nothing moves for people who want no movement. Pictures may be animations, so each goes into a
 * property that exists only while movement is wanted. Each block that could animate something also holds it still: the
 * page's own rules can't, as `*` reaches no pseudo-elements. The names that this rests on are taken from the rules.
 */
export function stillWhenReduced(css: string): string {
  const properties = ["--tessan-motion: allowed;"];
  const rules = css
    .replace(/tessan-motion/gi, "theme-motion")
    .replace(/(?:tessan-)+theme-image-/gi, "theme-image-")
    .replace(/url\([^()]*\)/gi, picture => {
      const name = `--tessan-theme-image-${properties.length - 1}`;
      properties.push(`${name}: ${picture};`);
      return `var(${name}, none)`;
    })
    .replace(/(?=(?:-webkit-)?(?:animation|transition|scroll-behavior))(?<=[{};]\s*)/gi, STILL);
  return `@media (prefers-reduced-motion: no-preference) { :root:not([data-motion="reduced"]) { ${properties.join(" ")} } }
${rules}`;
}
