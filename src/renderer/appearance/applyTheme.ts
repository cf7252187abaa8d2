import type { Look, ThemeStyle } from "../../core/appearance/themeStyle";
import { adoptCustomCSS } from "./customSheet";

const DARK = matchMedia("(prefers-color-scheme: dark)");
const MORE_CONTRAST = matchMedia("(prefers-contrast: more)");
const LESS_MOTION = matchMedia("(prefers-reduced-motion: reduce)");

/** Properties that the current theme has set on each root element. Only these are removed when the theme changes. */
const applied = new WeakMap<HTMLElement, readonly string[]>();

/** Applies a theme to the root element. Writes only values that have changed. */
export function applyTheme(style: ThemeStyle, root = document.documentElement, { customCSS = true } = {}): void {
  adoptCustomCSS(root.ownerDocument, customCSS ? style.css : "");
  const properties = new Map(Object.entries({ ...style.shared, ...style.looks[currentLook(root)] }));
  for (const name of applied.get(root) ?? []) if (!properties.has(name)) root.style.removeProperty(name);
  for (const [name, value] of properties) {
    if (root.style.getPropertyValue(name) !== value) root.style.setProperty(name, value);
  }
  applied.set(root, [...properties.keys()]);
  for (const [name, value] of Object.entries(style.attributes)) {
    if (root.getAttribute(name) !== value) root.setAttribute(name, value);
  }
}

/** Tells whether the page is light or dark, and whether its contrast is increased. */
export function currentLook(root: HTMLElement): Look {
  const { theme } = root.dataset;
  const scheme = theme === "light" || theme === "dark" ? theme : DARK.matches ? "dark" : "light";
  return MORE_CONTRAST.matches ? `${scheme}Increased` : scheme;
}

/** Calls `changed` when the system's light, dark or contrast setting changes. Returns a function that stops this. */
export function watchLook(changed: () => void): () => void {
  const queries = [DARK, MORE_CONTRAST];
  for (const query of queries) query.addEventListener("change", changed);
  return () => {
    for (const query of queries) query.removeEventListener("change", changed);
  };
}

/** Fades from the current theme to the new one, unless the user wants reduced motion. */
export function crossFade(apply: () => void, style: ThemeStyle): void {
  if (document.hidden || !motionAllowed(style)) {
    apply();
    return;
  }
  // If the page is hidden or another fade starts, this fade ends early. The theme is still applied, but `ready`
  // rejects.
  document.startViewTransition(apply).ready.catch(() => {});
}

export function motionAllowed({ attributes }: ThemeStyle): boolean {
  return attributes["data-motion"] !== "reduced" && !LESS_MOTION.matches;
}
