import { normalizePicture } from "../../core/appearance/themePicture";

/**
 * What a page draws without anybody waiting for it. Nested rules multiply, and so do the tiles of a background: a
 * hundred characters of either could stop every window for good.
 */
const MOST_RULES = 100;
const LONGEST_SELECTOR = 200;
const LONGEST_VALUE = 2_000;
const SMALLEST_TILE = { px: 4, "%": 1 };

/** What lies under everything. Text on it would be lost if it let all through that is behind the window. */
const GROUNDS = "body, .panel-head, .mode-row, .panes > *, .panel-footer";
const SURFACES = `${GROUNDS}, .card, .row`;
/** A row that is pointed at or chosen shows that in any theme. */
const PAINTED = `${GROUNDS}, .card, .row:not(:hover, [aria-selected="true"], [aria-current="true"])`;
/** They have lines already. New ones would push aside what is beside them. */
const LINED = ".card";
const CONTROLS = ".button, .field";

/** Black under bright text and white under dark text, and how far from it a ground may be. */
const SETTINGS = `body { --ground: 0; --reach: 70 }
@container style(--primary-rgb: 0, 0, 0) { body { --ground: 255; --reach: 50 } }
:is(.card, .row) { --least-alpha: 0 }
:is(${GROUNDS}) { --least-alpha: 0.5 }`;

/** In pixels. Wider lines would push text away, and rounder corners would cut it. */
const WIDEST_LINE = 3;
const ROUNDEST_CORNER = 24;
const LONGEST_SHADOW = 24;

/** A picture can have any colours, and text of its own. What is left of it is as near to the ground as other colours. */
const VEIL = "box-shadow: inset 0 0 0 100vmax color-mix(in srgb, var(--surface) 80%, transparent) !important;";

const INSIDE = String.raw`(?:[^()]|\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\))*`;
const GRADIENT = new RegExp(String.raw`((?:repeating-)?(?:linear|radial|conic)-gradient)\((${INSIDE})\)`, "g");
const WORD = new RegExp(String.raw`[\w-]+\(${INSIDE}\)|#?[\w-]+`, "g");
const PICTURE = /url\("([^"]*)"\)/g;

/** A value that turns out to be no colour would leave a pane without any. */
const COLOR_CALL = /^(?:rgba?|hsla?|hwb|(?:ok)?(?:lab|lch)|color|color-mix|light-dark|calc)$/;
const COLOR_PROPERTY =
  /^--(?:background|sidebar|surface|elevated|text|secondary|tertiary|accent|accent-end|accent-soft|link|button-fill|button-end|button-text|warning|danger|success|caution|hairline)$/;

type Declaration = readonly [name: string, value: string];

/**
 * What is left of a theme's own rules: they may come from a stranger, and "Refund $597.00" has to be there and to say so
 * in any theme. They draw surfaces and the outlines of controls. As the browser has read them before they are judged,
 * no spelling gets past.
 */
export function drawingRules(css: string): string {
  const properties: string[] = [];
  const sheet = new CSSStyleSheet();
  // The browser leaves a value unread that has a `var()` in it. A colour that nobody uses takes its place meanwhile.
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
      if (!(rule instanceof CSSStyleRule) || !isLight(`${media} ${rule.selectorText}`)) return "";
      const inside = drawing(rule.style);
      return inside && `@media ${media} {${rule.selectorText} {${inside}}}`;
    })
    .join("");
}

/**
 * What a selector asks in brackets may be only of the element itself, such as `:not(.card, [disabled])`. To ask there for others
 * around it takes each level a hundred times as long as the one before.
 */
function isLight(selector: string): boolean {
  const plain = selector.replace(/:(?:is|where|not)\((?:[^()\s>+~]|, )*\)|:nth-[a-z-]+\([-+\dn]+\)/g, "");
  return selector.length <= LONGEST_SELECTOR && !/:[a-z-]+\(/.test(plain);
}

/** Nested rules, which reach only what may be drawn, and none of the pseudo-elements that lie over text. */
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
/** How many times too far from the ground a colour is. */
const EXCESS = `max(1, max(${PARTS.map(part => `var(--ground) - ${part}, ${part} - var(--ground)`)}) / var(--reach))`;

/**
 * The same hue, as near to the ground as the theme's text needs it. A clear colour gets denser by as much as it gets nearer:
 * it looks as before, and however many lie on each other, they come no further than one.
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
  // Halfway round the hues these two become darker and lighter than both ends.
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

/** A single one, through which can be read what it falls on. */
function faintShadow(value: string): string | null {
  if (value === "none") return value;
  const [, color = "", lengths = ""] = /^(.*?) ?((?:-?[\d.]+px ?){2,4})$/.exec(value) ?? [];
  if (!upTo(LONGEST_SHADOW, lengths.replaceAll("-", "")) || (color && !CSS.supports("color", color))) return null;
  return `${lengths} color-mix(in srgb, ${color || "currentcolor"} 35%, transparent)`;
}
