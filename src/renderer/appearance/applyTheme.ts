import type { Look, ThemeStyle } from "../../core/appearance/themeStyle";
import { adoptCustomCSS } from "./customSheet";

const DARK = matchMedia("(prefers-color-scheme: dark)");
const MORE_CONTRAST = matchMedia("(prefers-contrast: more)");
const LESS_MOTION = matchMedia("(prefers-reduced-motion: reduce)");

/** The properties that each root has from its theme. It has others, which stay. */
const applied = new WeakMap<HTMLElement, readonly string[]>();

/** Puts the style on the root, all at once, and writes only what differs. */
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

/** The root's "data-theme" comes before the system's scheme. */
export function currentLook(root: HTMLElement): Look {
  const { theme } = root.dataset;
  const scheme = theme === "light" || theme === "dark" ? theme : DARK.matches ? "dark" : "light";
  return MORE_CONTRAST.matches ? `${scheme}Increased` : scheme;
}

/** Calls whenever the system changes what `currentLook` goes by. Gives the function that ends it. */
export function watchLook(changed: () => void): () => void {
  const queries = [DARK, MORE_CONTRAST];
  for (const query of queries) query.addEventListener("change", changed);
  return () => {
    for (const query of queries) query.removeEventListener("change", changed);
  };
}

/** Fades from what is shown to what `apply` makes of it, unless the person wants no movement. */
export function crossFade(apply: () => void, style: ThemeStyle): void {
  if (document.hidden || !motionAllowed(style)) {
    apply();
    return;
  }
  // A hidden page and the next fade end this one early. It applies all the same, but `ready` fails.
  document.startViewTransition(apply).ready.catch(() => {});
}

export function motionAllowed({ attributes }: ThemeStyle): boolean {
  return attributes["data-motion"] !== "reduced" && !LESS_MOTION.matches;
}
