/** Maximum length of a theme's own CSS, in Unicode code points. */
export const MAX_CUSTOM_CSS = 16 * 1024;

const PICTURE_URL = /^data:image\/(?:png|jpe?g|gif|webp|avif|svg\+xml)[;,]/i;
const LOADING_CALL = /(?<![\w-])(?:-[a-z]+-)?(?:url|image-set|image|cross-fade|element|src)\s*\(/gi;

/** Removes external content from a theme's CSS. Empty if that fails. The company's other apps must get the same result. */
export function sanitizeCSS(value: unknown): string {
  if (typeof value !== "string") return "";
  let css = [...value.slice(0, 2 * MAX_CUSTOM_CSS)].slice(0, MAX_CUSTOM_CSS).join("");
  for (let pass = 0; pass < 8; pass += 1) {
    const cleaned = withinLimit(sanitizeOnce(css));
    if (cleaned === css) return css;
    css = cleaned;
  }
  return "";
}

/**
 * Cleans the CSS once. Removing one text can create another forbidden text, so the caller repeats this until nothing
 * changes.
 */
export function sanitizeOnce(css: string): string {
  // Removes backslashes, because escapes could hide forbidden words.
  const cleaned = withoutComments(css.replace(/[\\\0\ue000\p{Surrogate}]/gu, ""))
    .replace(/<\/style/gi, " ")
    .replace(/@(?:import|charset|namespace)(?![a-z\d_])[^;{}]*;?/gi, " ")
    .replace(/@font-face(?![a-z\d_])[^{}]*(?:\{[^{}]*\}?)?/gi, " ")
    .replace(/url\(([^)]*)(\)?)/gi, (call, inside, end) => (end ? pictureCall(inside) : call))
    .split(/(url\("[^")]*"\))/)
    .map((text, place) => (place % 2 ? text : text.replace(LOADING_CALL, "none(")))
    .join("")
    .replace(/expression\s*\(/gi, "none(")
    .replace(/(?:-moz-binding|behavior)\s*:/gi, "--blocked:");
  return balanced(cleaned);
}

/** Replaces a `url()` by "none", unless it contains an embedded picture. */
function pictureCall(inside: string): string {
  const target = urlTarget(inside);
  return PICTURE_URL.test(target) && !/[\n\r\f(]/.test(target) ? `url("${target.replaceAll('"', "")}")` : "none";
}

export function urlTarget(inside: string): string {
  const target = inside.trim();
  return (/^(["'])(.*)\1$/s.exec(target)?.[2] ?? target).trim();
}

/**
 * Removes CSS comments, or replaces them by a space between two words. Keeps an unclosed comment, with all text after
 * it.
 */
export function withoutComments(css: string): string {
  const isWordAt = (place: number) => /[\w-]/.test(css.charAt(place));
  const end = css.lastIndexOf("*/") + 2;
  const text = css
    .slice(0, end)
    .replace(/(?:\/\*.*?\*\/)+/gs, (comments: string, start: number) =>
      isWordAt(start - 1) && isWordAt(start + comments.length) ? " " : "",
    );
  return text + css.slice(end);
}

/** Adds missing closing braces and removes surplus ones. */
function balanced(css: string): string {
  let depth = 0;
  const text = css.replace(/[{}]/g, brace => {
    if (brace === "}" && depth === 0) return " ";
    depth += brace === "{" ? 1 : -1;
    return brace;
  });
  return text + "}".repeat(depth);
}

/** Shortens the CSS to the maximum length, and closes blocks that this leaves open. */
export function withinLimit(css: string): string {
  const points = [...css];
  if (points.length <= MAX_CUSTOM_CSS) return css;
  let depth = 0;
  let count = 0;
  for (const point of points) {
    const next = point === "{" ? depth + 1 : point === "}" ? Math.max(depth - 1, 0) : depth;
    if (count + 1 + next > MAX_CUSTOM_CSS) break;
    depth = next;
    count += 1;
  }
  return points.slice(0, count).join("") + "}".repeat(depth);
}
