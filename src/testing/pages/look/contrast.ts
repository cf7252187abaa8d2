import type { Page } from "playwright-core";

/**
 * Finds text and controls with too little contrast: text below 4.5:1, and controls whose edge, state or focus is below
 * 3:1. Compares the colours that Chromium draws with their actual background.
 */
export function hardToSee(page: Page, { focus = true } = {}): Promise<readonly string[]> {
  return page.evaluate(findFaults, focus);
}

/** Runs in the page, so it can't use anything defined outside. */
function findFaults(withFocus: boolean): readonly string[] {
  type Color = readonly [red: number, green: number, blue: number, alpha: number];
  /** Colours of everything drawn except letters, by position, with the colour below. */
  type Marks = ReadonlyMap<string, { readonly color: Color; readonly under: Color }>;

  const COLOR = /(?:rgba?|color)\([^)]*\)/g;
  const GRADIENT = /[a-z-]+-gradient\((?:[^()]|\([^()]*\))*\)/g;
  const SHARP_SHADOW = /((?:rgba?|color)\([^)]*\)) 0px (\S+)px 0px (\S+)px( inset)?/g;
  const SIDES = ["top", "right", "bottom", "left"];
  const STATES = ["aria-pressed", "aria-selected", "aria-checked", "aria-current"];
  const FIELD = "input:not([type=checkbox], [type=radio], [type=range], [type=color], [type=file]), textarea";
  /** Fields that need a visible edge, because no text or surrounding box shows where they are. */
  const KNOWN_BY_EDGE = "input:not([type=file], [aria-hidden], .bare-field), textarea:not(.figure-row *)";
  /** Disabled controls aren't measured, except main buttons, which may say what they wait for. */
  const NOT_MEASURED =
    ":is(:disabled, [aria-disabled=true]):not(.primary), label:has(:disabled), .spoken, .build-label";
  const WHITE: Color = [255, 255, 255, 1];

  const read = (text: string): Color => {
    const [red = 0, green = 0, blue = 0, alpha = 1] = (text.match(/-?[\d.]+(?:e-?\d+)?/g) ?? []).map(Number);
    const scale = text.startsWith("color") ? 255 : 1;
    return [red * scale, green * scale, blue * scale, alpha];
  };
  const lay = (top: Color, under: Color, opacity = 1): Color => {
    const alpha = top[3] * opacity;
    const channel = (place: 0 | 1 | 2) => top[place] * alpha + under[place] * (1 - alpha);
    return [channel(0), channel(1), channel(2), 1];
  };
  const luminance = ([red, green, blue]: Color) => {
    const light = (channel: number) =>
      channel <= 10.31475 ? channel / 255 / 12.92 : ((channel / 255 + 0.055) / 1.055) ** 2.4;
    return 0.2126 * light(red) + 0.7152 * light(green) + 0.0722 * light(blue);
  };
  const contrast = (one: Color, other: Color) => {
    const [first, second] = [luminance(one) + 0.05, luminance(other) + 0.05];
    return Math.max(first, second) / Math.min(first, second);
  };

  /** Darkest and brightest colour of a background with gradients. */
  const filled = ({ backgroundColor, backgroundImage }: CSSStyleDeclaration, grounds: readonly Color[]) => {
    let colors = grounds.map(ground => lay(read(backgroundColor), ground));
    for (const layer of (backgroundImage.match(GRADIENT) ?? []).toReversed()) {
      const stops = (layer.match(COLOR) ?? []).map(read);
      colors = stops.flatMap(stop => colors.map(color => lay(stop, color)));
    }
    colors.sort((one, other) => luminance(one) - luminance(other));
    return [colors[0] ?? WHITE, colors.at(-1) ?? WHITE];
  };
  const grounds = new Map<Element, readonly Color[]>();
  const groundOf = (element: Element | null): readonly Color[] => {
    if (!element) return [WHITE];
    const ground = grounds.get(element) ?? filled(getComputedStyle(element), groundOf(element.parentElement));
    grounds.set(element, ground);
    return ground;
  };
  const opacityOf = (element: Element | null): number =>
    element ? Number(getComputedStyle(element).opacity) * opacityOf(element.parentElement) : 1;

  const marksOf = (whole: Element): Marks => {
    const marks = new Map<string, { color: Color; under: Color }>();
    const draw = (element: Element, pseudo: string, path: string, outside: Color): Color => {
      const style = getComputedStyle(element, pseudo);
      if (style.display === "none" || style.visibility === "hidden" || (pseudo && style.content === "none")) {
        return outside;
      }
      const [inside = WHITE] = filled(style, [outside]);
      const place = pseudo ? `${path}${pseudo} ${style.width} ${style.translate}` : path;
      const mark = (name: string, color: Color, under: Color) => marks.set(`${place} ${name}`, { color, under });
      /** Records a line pixel by pixel, outwards from the element's edge, so that only new pixels count as a difference. */
      const line = (sides: readonly string[], from: number, to: number, text: string, ground = inside) => {
        for (let pixel = Math.round(from); pixel < Math.round(to); pixel += 1) {
          const under = pixel < 0 ? ground : outside;
          for (const side of sides) mark(`${side} ${pixel}`, lay(read(text), under), under);
        }
      };
      mark("fill", inside, outside);
      for (const [, color = "", down, spread, inset] of [...style.boxShadow.matchAll(SHARP_SHADOW)].toReversed()) {
        const width = Number(spread) || Math.abs(Number(down));
        line(Number(spread) ? SIDES : ["bottom"], inset ? -width : 0, inset ? 0 : width, color);
      }
      for (const side of SIDES) {
        const width = Number.parseFloat(style.getPropertyValue(`border-${side}-width`));
        const ground = style.backgroundClip === "padding-box" ? outside : inside;
        line([side], -width, 0, style.getPropertyValue(`border-${side}-color`), ground);
      }
      if (style.outlineStyle !== "none") {
        const from = Number.parseFloat(style.outlineOffset);
        line(SIDES, from, from + Number.parseFloat(style.outlineWidth), style.outlineColor);
      }
      if (!pseudo && element.matches("svg, [type=range]")) mark("drawing", lay(read(style.color), outside), outside);
      return inside;
    };
    const visit = (element: Element, path: string, outside: Color) => {
      const inside = draw(element, "", path, outside);
      if (element.localName === "svg") return;
      for (const pseudo of ["::before", "::after"]) draw(element, pseudo, path, inside);
      for (const [place, child] of [...element.children].entries()) visit(child, `${path}.${place}`, inside);
    };
    visit(whole, "", groundOf(whole.parentElement)[0] ?? WHITE);
    return marks;
  };
  const atRest = new Map<Element, Marks>();
  const restOf = (whole: Element): Marks => {
    const marks = atRest.get(whole) ?? marksOf(whole);
    atRest.set(whole, marks);
    return marks;
  };
  const difference = (one: Marks, other: Marks) => {
    const missing = (from: Marks, to: Marks) =>
      [...from].map(([place, { color, under }]) => contrast(color, to.get(place)?.color ?? under));
    return Math.max(...missing(one, other), ...missing(other, one));
  };

  const faults = new Set<string>();
  const expectContrast = (what: string, element: Element, ratio: number, minimum = 3) => {
    if (ratio >= minimum) return;
    const name = element.getAttribute("aria-label") || element.textContent?.trim().slice(0, 30);
    const kind = [element.localName, ...element.classList].join(".");
    faults.add(`${what} ${(Math.floor(ratio * 100) / 100).toFixed(2)}: ${kind} ${name}`);
  };
  const all = [...document.querySelectorAll<HTMLElement>("body *")].filter(
    element =>
      element.checkVisibility({ visibilityProperty: true, opacityProperty: true }) && !element.closest(NOT_MEASURED),
  );
  const those = (selector: string) => all.filter(element => element.matches(selector));

  for (const element of all) {
    const isField = element.matches(FIELD);
    const hasText = [...element.childNodes].some(({ nodeType, nodeValue }) => nodeType === 3 && nodeValue?.trim());
    if (!hasText && !isField) continue;
    const isEmpty = isField && !(element as HTMLInputElement).value;
    const { color, fontSize, fontWeight } = getComputedStyle(element, isEmpty ? "::placeholder" : "");
    const size = Number.parseFloat(fontSize);
    const isLarge = size >= 24 || (size >= 18.66 && Number(fontWeight) >= 700);
    const opacity = opacityOf(element);
    const ratios = groundOf(element).map(ground => contrast(lay(read(color), ground, opacity), ground));
    expectContrast("text", element, Math.min(...ratios), isLarge ? 3 : 4.5);
  }

  const lonelyIcons = those("button > svg").filter(({ parentElement }) => !parentElement?.textContent?.trim());
  for (const element of [...those(KNOWN_BY_EDGE), ...lonelyIcons]) {
    const [around = WHITE] = groundOf(element.parentElement);
    const ratios = [...restOf(element).values()].map(({ color }) => contrast(color, around));
    expectContrast(element.matches("svg") ? "icon" : "edge", element, Math.max(...ratios));
  }

  /** A state may be drawn around its control, as for a hidden checkbox in its label. */
  const wholeOf = (element: Element) => element.closest("label") ?? element;
  const stateful = those(`${STATES.map(name => `[${name}]`)}, [type=checkbox], [type=radio]:checked`);
  const turn = (element: Element) => {
    if (element instanceof HTMLInputElement) element.checked = !element.checked;
    for (const name of STATES) {
      const value = element.getAttribute(name);
      if (value) element.setAttribute(name, value === "false" ? "true" : "false");
    }
  };
  for (const element of stateful) restOf(wholeOf(element));
  for (const element of stateful) turn(element);
  const after = stateful.map(element => marksOf(wholeOf(element)));
  for (const element of stateful) turn(element);
  for (const [place, element] of stateful.entries()) {
    expectContrast("state", element, difference(restOf(wholeOf(element)), after[place] as Marks));
  }

  const kinds = new Map<string, HTMLElement>();
  for (const element of withFocus ? those(":not(.bare-field, :focus-visible)") : []) {
    const kind = [element.localName, element.className, element.role, element.parentElement?.className].join();
    if (element.tabIndex >= 0 && !kinds.has(kind)) kinds.set(kind, element);
  }
  for (const element of kinds.values()) restOf(wholeOf(element));
  for (const element of kinds.values()) {
    element.focus({ preventScroll: true });
    if (document.activeElement !== element) continue;
    expectContrast("focus", element, difference(restOf(wholeOf(element)), marksOf(wholeOf(element))));
  }
  if (withFocus) (document.activeElement as HTMLElement).blur();
  return [...faults];
}
