import { normalizePicture } from "../../core/appearance/themePicture";

/** Limits for a theme's own CSS. Without them, a few nested rules or tiny background tiles could freeze all windows. */
const MOST_RULES = 100;
const LONGEST_SELECTOR = 200;
const LONGEST_VALUE = 2_000;
const SMALLEST_TILE = { px: 4, "%": 1 };

/**
 * Elements behind everything else. They must not become too transparent, or the desktop behind the window would make
 * text unreadable.
 */
const GROUNDS = "body, .panel-head, .mode-row, .panes > *, .panel-footer";
const SURFACES = `${GROUNDS}, .card, .row`;
/**
 * Elements whose background may change. Excludes hovered and selected rows, whose highlight has to be visible in every
 * theme.
 */
const PAINTED = `${GROUNDS}, .card, .row:not(:hover, [aria-selected="true"], [aria-current="true"])`;
/** Elements whose border width may change. Others have no border, so a new one would shift their neighbours. */
const LINED = ".card";
const CONTROLS = ".button, .field";

/**
 * Limits for a theme's background colours, so that text stays readable. Red, green and blue may each differ from
 * `--ground` by at most `--reach`.
 */
const SETTINGS = `body { --ground: 0; --reach: 70 }
@container style(--primary-rgb: 0, 0, 0) { body { --ground: 255; --reach: 50 } }
:is(.card, .row) { --least-alpha: 0 }
:is(${GROUNDS}) { --least-alpha: 0.5 }`;

/** Maximum sizes in pixels. Wider lines would push text away, and rounder corners would cut it off. */
const WIDEST_LINE = 3;
const ROUNDEST_CORNER = 24;
const LONGEST_SHADOW = 24;

/** Covers a background picture with 80% of the surface colour, because the picture may have any colours or contain text. */
const VEIL = "box-shadow: inset 0 0 0 100vmax color-mix(in srgb, var(--surface) 80%, transparent) !important;";

const INSIDE = String.raw`(?:[^()]|\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\))*`;
const GRADIENT = new RegExp(String.raw`((?:repeating-)?(?:linear|radial|conic)-gradient)\((${INSIDE})\)`, "g");
const WORD = new RegExp(String.raw`[\w-]+\(${INSIDE}\)|#?[\w-]+`, "g");
const PICTURE = /url\("([^"]*)"\)/g;

/** Functions allowed in colours. Others could make the colour invalid, and leave a pane without a background. */
const COLOR_CALL = /^(?:rgba?|hsla?|hwb|(?:ok)?(?:lab|lch)|color|color-mix|light-dark|calc)$/;
const COLOR_PROPERTY =
  /^--(?:background|sidebar|surface|elevated|text|secondary|tertiary|accent|accent-end|accent-soft|link|button-fill|button-end|button-text|warning|danger|success|caution|hairline)$/;

type Declaration = readonly [name: string, value: string];

/**
 * Reduces a theme's own CSS to backgrounds, borders and shadows, because a stranger's theme must not hide any text.
 * Checks the rules as parsed by the browser, so that unusual spellings can't bypass the check.
 */
export function drawingRules(css: string): string {
  const properties: string[] = [];
  const sheet = new CSSStyleSheet();
  // The browser doesn't parse values that contain `var()`, so an unused colour temporarily replaces each `var()`.
  const readable = css.replace(
    /var\(\s*(--[\w-]+)[^()]*\)/gi,
    (_, name) => `color(xyz-d65 7 7 ${properties.push(COLOR_PROPERTY.test(name) ? name : "--surface") - 1})`,
  );
  sheet.replaceSync(readable);
  const rules = drawn(sheet.cssRules).replace(
    /color\(xyz-d65 7 7 (\d+)\)/g,
    (_, place) => `var(${properties[place] ?? "--surface"})`,
  );
  return rules && `${SETTINGS}\n${rules}`;
}

function drawn(rules: CSSRuleList): string {
  return [...rules]
    .flatMap(rule =>
      rule instanceof CSSMediaRule
        ? [...rule.cssRules].map(inside => ({ rule: inside, media: rule.conditionText }))
        : { rule, media: "all" },
    )
    .slice(0, MOST_RULES)
    .map(({ rule, media }) => {
      if (!(rule instanceof CSSStyleRule) || !isCheapSelector(`${media} ${rule.selectorText}`)) return "";
      const inside = drawing(rule.style);
      return inside && `@media ${media} {${rule.selectorText} {${inside}}}`;
    })
    .join("");
}

/** True if the browser can match the selector quickly. Nested selectors such as `:has()` can take exponentially long. */
function isCheapSelector(selector: string): boolean {
  const plain = selector.replace(/:(?:is|where|not)\((?:[^()\s>+~]|, )*\)|:nth-[a-z-]+\([-+\dn]+\)/g, "");
  return selector.length <= LONGEST_SELECTOR && !/:[a-z-]+\(/.test(plain);
}

/**
 * Keeps only the allowed properties of a CSS rule. Pseudo-elements such as `::before` get none, because they could
 * cover text.
 */
function drawing(style: CSSStyleDeclaration): string {
  const allowed = [...style].flatMap((name): Declaration[] => {
    const value = allowedValue(name, style.getPropertyValue(name));
    return value ? [[name, value]] : [];
  });
  const named = (pattern: RegExp) => allowed.filter(([name]) => pattern.test(name));
  return [
    nested(PAINTED, named(/^background-/)),
    nested(SURFACES, named(/^(?:border-.*(?:color|radius)|box-shadow)$/)),
    nested(LINED, named(/^border-.*(?:style|width)$/)),
    nested(CONTROLS, named(/^border-.*(?:color|radius)$/)),
  ].join("");
}

function nested(selector: string, declarations: readonly Declaration[]): string {
  if (!declarations.length) return "";
  const veil = declarations.some(([, value]) => value.includes("url(")) ? VEIL : "";
  return `&:where(${selector}) {${declarations.map(([name, value]) => `${name}: ${value};`).join("")}${veil}}`;
}

function allowedValue(name: string, value: string): string | null {
  if (name === "background-color") {
    const isColor = (value.match(/[\w-]+(?=\()/g) ?? []).every(call => COLOR_CALL.test(call));
    return isColor && value !== "transparent" ? underText(value, "var(--least-alpha)") : null;
  }
  if (name === "background-image") return imageUnderText(value);
  if (name === "background-size") return isSeenTile(value) ? value : null;
  if (/^background-(?:position-[xy]|repeat|origin|attachment)$/.test(name)) return value;
  if (/^(?:initial|unset|revert)/.test(value)) return null;
  if (/^border-(?:top|right|bottom|left)-(?:color|style)$/.test(name)) return value;
  if (/^border-(?:top|right|bottom|left)-width$/.test(name)) return upTo(WIDEST_LINE, value);
  if (/^border-(?:top|bottom)-(?:left|right)-radius$/.test(name)) return upTo(ROUNDEST_CORNER, value);
  return name === "box-shadow" ? faintShadow(value) : null;
}

const PARTS = ["r", "g", "b"];
/** CSS formula that tells how much too dark or too light a background is for its text. 1 means that the text is readable. */
const EXCESS = `max(1, max(${PARTS.map(part => `var(--ground) - ${part}, ${part} - var(--ground)`)}) / var(--reach))`;

/**
 * Makes a background colour darker or lighter until text on it is readable. Also makes it more opaque, because text on
 * several translucent layers could become unreadable.
 */
function underText(color: string, leastAlpha = "0"): string {
  const parts = PARTS.map(part => `calc(var(--ground) + (${part} - var(--ground)) / ${EXCESS})`);
  return `rgb(from ${color} ${parts.join(" ")} / clamp(${leastAlpha}, alpha * ${EXCESS}, 1))`;
}

function isSeenTile(sizes: string): boolean {
  return sizes.split(/,? /).every(size => {
    const [, length = "", unit = ""] = /^([\d.]+)(px|%)$/.exec(size) ?? [];
    return unit === "px" || unit === "%"
      ? Number(length) >= SMALLEST_TILE[unit]
      : /^(?:auto|cover|contain)$/.test(size);
  });
}

function imageUnderText(value: string): string | null {
  const drawings = value.replace(PICTURE, (call, address) => (normalizePicture(address) ? "" : call));
  const others = drawings.replace(GRADIENT, "");
  if (drawings.length > LONGEST_VALUE) return null;
  // In HSL and HWB, the middle of a gradient can be darker or lighter than both ends.
  if (!/^(?:none|initial|[\s,])*$/.test(others) || /\bin (?:hsl|hwb)\b/.test(value)) return null;
  return value.replace(
    GRADIENT,
    (_, name, inside: string) =>
      `${name}(${inside.replace(WORD, word => (CSS.supports("color", word) ? underText(word) : word))})`,
  );
}

function upTo(most: number, lengths: string): string | null {
  const isWithin = (length: string) => /^[\d.]+px$/.test(length) && Number.parseFloat(length) <= most;
  return lengths.split(" ").every(length => /^(?:thin|medium)$/.test(length) || isWithin(length)) ? lengths : null;
}

/**
 * Makes a single shadow translucent, so that text under it stays readable. Null if the value isn't allowed, such as
 * several shadows.
 */
function faintShadow(value: string): string | null {
  if (value === "none") return value;
  const [, color = "", lengths = ""] = /^(.*?) ?((?:-?[\d.]+px ?){2,4})$/.exec(value) ?? [];
  if (!upTo(LONGEST_SHADOW, lengths.replaceAll("-", "")) || (color && !CSS.supports("color", color))) return null;
  return `${lengths} color-mix(in srgb, ${color || "currentcolor"} 35%, transparent)`;
}
