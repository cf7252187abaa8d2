/*
 * Holds the inner SVG content of every symbol, on a grid of 24 by 24 units. Some drawings are
 * converted from Lucide's node lists, the others are put together from the paths below, and small
 * helpers add a circle, a filling, a cut-out mark or a badge. There is no `svg` element here:
 * colour, line width and line caps that a shape doesn't set are inherited from the element around
 * it. The shared shapes are built once, when the module loads, and reused by several symbols.
 */
import {
  ArrowLeftRight,
  BookOpen,
  CaseSensitive,
  Check,
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  ChevronUp,
  Clipboard,
  ClipboardList,
  Command,
  Copy,
  CreditCard,
  Download,
  Drama,
  ExternalLink,
  type IconNode,
  IdCard,
  Image,
  Keyboard,
  Layers,
  LayoutGrid,
  Lightbulb,
  Link,
  ListPlus,
  Mail,
  MessageCircle,
  MessageSquareText,
  MoveHorizontal,
  Palette,
  PanelBottomOpen,
  Pencil,
  Phone,
  Pin,
  Printer,
  RefreshCw,
  RotateCw,
  Ruler,
  Scissors,
  Screwdriver,
  Search,
  Send,
  Settings,
  ShieldKeyhole,
  ShoppingBag,
  SlidersHorizontal,
  Smartphone,
  Sparkles,
  SwatchBook,
  Tag,
  TextAlignStart,
  Trash,
  Undo2,
  WandSparkles,
  Wrench,
  X,
  ZoomIn,
  ZoomOut,
} from "lucide";
import { createElement, Fragment, type ReactNode, useId } from "react";
import type { SymbolName } from "../../core/bridge/symbols";

/**
 * Passes the parts as separate children instead of one array, so that React doesn't ask for keys.
 */
const drawing = (...parts: ReactNode[]) => createElement(Fragment, null, ...parts);

/** Draws dots without a stroke. Chromium shows a ring if a dot is smaller than its stroke. */
const DOT = { r: 1.4, stroke: "none" };

/**
 * An element with a `fill` attribute is taken for a dot. `DOT` is spread last and so replaces its
 * radius and stroke: a circle with radius 0.5 gets 1.4 and no stroke, but keeps its position and
 * fill. A filled path would lose its stroke too.
 */
const outline = (node: IconNode) =>
  drawing(...node.map(([tag, attributes]) => createElement(tag, { ...attributes, ...(attributes.fill ? DOT : {}) })));

/**
 * Shapes inherit this fill unless they set their own, and keep their stroke, so the filled form is
 * as large as the outlined one.
 */
const filled = (shape: ReactNode) => <g fill="currentColor">{shape}</g>;

/** Cuts a mark out of a shape, so that the background shows through. */
function Cut({ shape, mark }: { readonly shape: ReactNode; readonly mark: ReactNode }) {
  // `url(#…)` looks through the whole document, and the same symbol can be on the page several
  // times, so each instance needs its own mask ID. In the mask, white keeps the shape and black
  // removes it.
  const id = useId();
  return (
    <>
      <mask id={id}>
        <rect width="24" height="24" fill="white" stroke="none" />
        <g stroke="black">{mark}</g>
      </mask>
      <g mask={`url(#${id})`}>{shape}</g>
    </>
  );
}

/** Filled shape with a mark cut out of it. The cut is wider than a line, because gaps in a filled shape look thinner. */
const filledAround = (mark: ReactNode, shape: ReactNode) => (
  <Cut shape={filled(shape)} mark={<g strokeWidth="2.4">{mark}</g>} />
);

/** Shape with a badge, and a gap between both. */
const badged = (shape: ReactNode, badge: ReactNode) =>
  drawing(<Cut shape={shape} mark={<g strokeWidth="6">{badge}</g>} />, badge);

/**
 * Kept apart from `box`, because "shippingbox.fill" fills the outer shape alone and cuts the edges
 * out of it.
 */
const hexagon = <path d="M12 3.2 20 7.6v8.8l-8 4.4-8-4.4V7.6Z" />;
const box = drawing(hexagon, <path d="M4.3 7.8 12 12l7.7-4.2M12 12v8.6M8 5.4l8 4.4" />);
const cartPath = drawing(
  <path d="M3 4.5h2.3l2 9.6a1.6 1.6 0 0 0 1.6 1.3h7.9a1.6 1.6 0 0 0 1.5-1.2L20 8H6" />,
  <circle cx="9.5" cy="19.3" r="1.2" />,
  <circle cx="17" cy="19.3" r="1.2" />,
);
const person = drawing(<circle cx="12" cy="8.5" r="3.4" />, <path d="M5.5 19.5a6.5 6.5 0 0 1 13 0" />);
/**
 * Moves the person 3 units to the left, so that the shoulders end at 15.5 instead of 18.5. That
 * leaves room for `plus(19, 10)`, which starts at 16.
 */
const personAside = <g transform="translate(-3)">{person}</g>;
/**
 * `x` and `y` are the centre, and each arm is 3 units long: `plus(18.5, 5.5)` goes from 15.5 to
 * 21.5 across and from 2.5 to 8.5 down. `badged` draws it twice, first 6 units wide in the mask,
 * which clears 3 units on either side of the line, then normally on top.
 */
const plus = (x: number, y: number) => <path d={`M${x - 3} ${y}h6m-3-3v6`} />;
/**
 * `Z` returns to the start at 14, 3, so the last `v5h5` draws the folded corner from there.
 */
const doc = <path d="M14 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8Zv5h5" />;

/**
 * Reaches from 2.5 to 21.5, which leaves room for the stroke inside the grid.
 */
const circle = <circle cx="12" cy="12" r="9.5" />;
const circled = (mark: ReactNode) => drawing(circle, mark);
const triangle = <path d="M10.3 4.2 2.6 17.6a2 2 0 0 0 1.7 3h15.4a2 2 0 0 0 1.7-3L13.7 4.2a2 2 0 0 0-3.4 0Z" />;

const check = <path d="m8.4 12.3 2.5 2.5 4.7-5.2" />;
const cross = <path d="m8.5 8.5 7 7m0-7-7 7" />;
/**
 * The dot is a line only 0.01 units long, so it needs round line caps to be visible. Other marks
 * here draw their dots the same way.
 */
const exclamation = <path d="M12 7.5v5m0 3.8v.01" />;
/**
 * Sits lower than `exclamation`, from 9 instead of 7.5, because the triangle is narrow at the top.
 */
const warning = <path d="M12 9v4.4m0 3.4v.01" />;
const question = <path d="M9.3 9.6a2.7 2.4 0 0 1 5.4 0c0 1.9-2.1 2-2.7 3.5m0 3.2v.01" />;
/**
 * Separate from `face`, because "person.crop.circle.fill" combines it with a closed body that can
 * be cut out as an area.
 */
const head = <circle cx="12" cy="9.8" r="2.9" />;
const face = drawing(head, <path d="M6.3 19.6a6 6 0 0 1 11.4 0" />);

/**
 * The mapped type requires an entry for each `SymbolName`, so a new name without a drawing doesn't
 * compile. The test also demands that no two entries render the same markup. In
 * "wrench.and.screwdriver" the matrix mirrors the screwdriver, turning x into 24 - x, so a point
 * at 4 lands at 20.
 */
export const DRAWINGS: { readonly [Name in SymbolName]: ReactNode } = {
  accessibility: circled(<path d="M12 7.4v.01M8 10.2q4 1.4 8 0M12 11v2.6l-2.4 3.4M12 13.6l2.4 3.4" />),
  "arrow.clockwise": outline(RotateCw),
  "arrow.down.circle": circled(<path d="M12 8v8m-3.5-3.5L12 16l3.5-3.5" />),
  "arrow.left.and.right": outline(MoveHorizontal),
  "arrow.right.circle": circled(<path d="M8 12h8m-3.5-3.5L16 12l-3.5 3.5" />),
  "arrow.triangle.2.circlepath": outline(RefreshCw),
  "arrow.triangle.swap": outline(ArrowLeftRight),
  "arrow.up.right.square": outline(ExternalLink),
  "arrow.uturn.backward": outline(Undo2),
  "arrow.uturn.backward.circle": circled(<path d="M10.4 7.4 7.8 10l2.6 2.6M7.8 10h5.6a2.7 2.7 0 0 1 0 5.4H11" />),
  "arrow.uturn.forward.circle": circled(<path d="m13.6 7.4 2.6 2.6-2.6 2.6m2.6-2.6h-5.6a2.7 2.7 0 0 0 0 5.4H13" />),
  bag: outline(ShoppingBag),
  book: outline(BookOpen),
  cart: cartPath,
  "cart.badge.plus": badged(cartPath, plus(18.5, 5.5)),
  "cart.fill": filled(cartPath),
  checkmark: outline(Check),
  "checkmark.circle": circled(check),
  "checkmark.circle.fill": filledAround(check, circle),
  "chevron.down": outline(ChevronDown),
  "chevron.left": outline(ChevronLeft),
  "chevron.right": outline(ChevronRight),
  "chevron.up": outline(ChevronUp),
  circle,
  "circle.lefthalf.filled": circled(<path d="M12 2.5a9.5 9.5 0 0 0 0 19Z" fill="currentColor" />),
  clock: circled(<path d="M12 7v5l3.2 2" />),
  command: outline(Command),
  creditcard: outline(CreditCard),
  "doc.on.clipboard": badged(outline(Clipboard), <path d="M12 12h5l4 4v6h-9Z" />),
  "doc.on.doc": outline(Copy),
  "doc.richtext": drawing(doc, <path d="M8.8 17.3h6.4" />, <path d="M8.8 11.8h6.4v1.6H8.8Z" fill="currentColor" />),
  "doc.text": drawing(doc, <path d="M8.5 12.5h7m-7 4h7" />),
  "dollarsign.circle": circled(<path d="M14.8 9h-4.2a1.5 1.5 0 0 0 0 3h2.8a1.5 1.5 0 0 1 0 3H9.2M12 7v10" />),
  "ellipsis.circle": circled(<path d="M7.8 12h.01M12 12h.01m4.19 0h.01" strokeWidth="2.4" />),
  envelope: outline(Mail),
  "exclamationmark.circle.fill": filledAround(exclamation, circle),
  "exclamationmark.triangle": drawing(triangle, warning),
  "exclamationmark.triangle.fill": filledAround(warning, triangle),
  gearshape: outline(Settings),
  "info.circle": circled(<path d="M12 7.7v.01m0 3.8v5" />),
  iphone: outline(Smartphone),
  keyboard: outline(Keyboard),
  lightbulb: outline(Lightbulb),
  link: outline(Link),
  "link.badge.plus": badged(outline(Link), plus(19, 19)),
  "list.bullet.clipboard": outline(ClipboardList),
  "lock.shield": outline(ShieldKeyhole),
  magnifyingglass: outline(Search),
  "menubar.arrow.up.rectangle": outline(PanelBottomOpen),
  message: outline(MessageCircle),
  "minus.magnifyingglass": outline(ZoomOut),
  paintpalette: outline(Palette),
  paperplane: outline(Send),
  pencil: outline(Pencil),
  person,
  "person.2": drawing(personAside, <path d="M15.5 5.3a3.4 3.4 0 0 1 0 6.4m2.6 1.9a6.5 6.5 0 0 1 3.4 5.9" />),
  "person.badge.plus": drawing(personAside, plus(19, 10)),
  "person.crop.circle": circled(face),
  "person.crop.circle.badge.magnifyingglass": badged(circled(face), <path d="m22 22-1.6-1.6a3 3 0 1 0-.01.01" />),
  "person.crop.circle.fill": (
    <Cut
      shape={filled(circle)}
      mark={
        <g fill="black" strokeWidth="1.7">
          {head}
          <path d="M7 18.2a6 6 0 0 1 10 0 8 8 0 0 1-10 0Z" />
        </g>
      }
    />
  ),
  "person.text.rectangle": outline(IdCard),
  phone: outline(Phone),
  photo: outline(Image),
  pin: outline(Pin),
  "pin.fill": filled(outline(Pin)),
  "play.circle": circled(<path d="M10 8.4v7.2l5.8-3.6Z" />),
  "plus.magnifyingglass": outline(ZoomIn),
  printer: outline(Printer),
  "questionmark.circle": circled(question),
  "questionmark.circle.fill": filledAround(question, circle),
  ruler: outline(Ruler),
  scissors: outline(Scissors),
  shippingbox: box,
  "shippingbox.circle": circled(<path d="m12 6.6 4.7 2.7v5.4L12 17.4l-4.7-2.7V9.3ZM7.3 9.3 12 12l4.7-2.7M12 12v5.4" />),
  "shippingbox.fill": <Cut shape={filled(hexagon)} mark={<path d="M2 6.5 12 12l10-5.5M12 12v11M6 4.3l10 5.5" />} />,
  "slider.horizontal.3": outline(SlidersHorizontal),
  sparkles: outline(Sparkles),
  "square.and.arrow.down": outline(Download),
  "square.grid.2x2": outline(LayoutGrid),
  "square.stack": outline(Layers),
  swatchpalette: outline(SwatchBook),
  tag: outline(Tag),
  "text.alignleft": outline(TextAlignStart),
  "text.badge.plus": outline(ListPlus),
  "text.bubble": outline(MessageSquareText),
  textformat: outline(CaseSensitive),
  theatermasks: outline(Drama),
  trash: outline(Trash),
  "wand.and.stars": outline(WandSparkles),
  wrench: outline(Wrench),
  "wrench.and.screwdriver": badged(outline(Wrench), <g transform="matrix(-1 0 0 1 24 0)">{outline(Screwdriver)}</g>),
  xmark: outline(X),
  "xmark.circle.fill": filledAround(cross, circle),
};
