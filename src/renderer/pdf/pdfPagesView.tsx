import {
  type CSSProperties,
  type RefObject,
  type UIEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { fitPdfScale } from "../../core/pdf/pdfZoom";
import { PagesInSight } from "./pagesInSight";
import type { PdfPages } from "./pdfPages";
import { usePinch } from "./usePinch";
import { usePixelRatio } from "./usePixelRatio";

/** Ms after the last zoom step until the pages are drawn at the new scale. */
const REST = 60;

interface PdfPagesViewProps {
  readonly pages: PdfPages;
  readonly scale: number;
  readonly viewRef: RefObject<HTMLElement | null>;
  /** Called with the new scale when the user zooms by pinching, or with Ctrl and the mouse wheel. */
  readonly onZoom: (scale: number) => void;
  /** Called with the scale at which the widest page fits, whenever the view changes its size. */
  readonly onFit: (scale: number) => void;
  /** Called with the number of the page in the middle of the view, counted from 1. */
  readonly onPage: (number: number) => void;
}

export function PdfPagesView({ pages, scale, viewRef: view, onZoom, onFit, onPage }: PdfPagesViewProps) {
  const list = useRef<HTMLOListElement>(null);
  const ratio = usePixelRatio();
  const [firstScale] = useState(scale);
  const pinched = useRef<Point | null>(null);
  const failed = useDrawing(view, pages, scale, ratio);
  const count = pages.sizes.length;

  const measure = useEffectEvent(() => {
    const widths = pages.sizes.map(({ width }) => width);
    onFit(fitPdfScale(view.current?.offsetWidth ?? 0, widths));
  });
  useLayoutEffect(() => {
    if (!view.current) return undefined;
    measure();
    const observer = new ResizeObserver(() => measure());
    observer.observe(view.current);
    return () => observer.disconnect();
  }, [view]);

  usePinch(view, scale, (next, x, y) => {
    pinched.current = { x, y };
    onZoom(next);
  });
  useLayoutEffect(() => {
    if (view.current && list.current) zoom(view.current, list.current, scale, pinched.current);
    pinched.current = null;
  }, [view, scale]);

  function followScroll({ currentTarget }: UIEvent<HTMLElement>) {
    const { top, height } = currentTarget.getBoundingClientRect();
    if (list.current) onPage([...list.current.children].indexOf(pageAt(list.current, top + height / 2)) + 1);
  }

  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
    <section ref={view} className="pdf-view" aria-label="Pages" tabIndex={0} onScroll={followScroll}>
      <ol ref={list} style={{ "--scale": firstScale, "--ratio": ratio } as CSSProperties}>
        {pages.sizes.map(({ width, height }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place
          <li key={index} style={{ "--width": width, "--height": height } as CSSProperties}>
            <canvas width={0} height={0} role="img" aria-label={`Page ${index + 1} of ${count}`} />
            {failed.has(index) && (
              <p className="pdf-undrawn" data-news="problem">
                Tessan couldn't draw this page.
              </p>
            )}
          </li>
        ))}
      </ol>
    </section>
  );
}

interface Point {
  readonly x: number;
  readonly y: number;
}

/** Draws the visible pages. Returns the indexes of pages that can't be drawn. */
function useDrawing(
  view: RefObject<HTMLElement | null>,
  pages: PdfPages,
  scale: number,
  ratio: number,
): ReadonlySet<number> {
  const [failed, setFailed] = useState<ReadonlySet<number>>(new Set());
  const drawing = useRef<PagesInSight>(null);
  const start = useEffectEvent((view: Element) => {
    return new PagesInSight(pages, view, scale, index => setFailed(others => new Set(others).add(index)));
  });

  useEffect(() => {
    if (!view.current) return undefined;
    const started = start(view.current);
    drawing.current = started;
    return () => started.end();
  }, [view]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: on another screen the same scale has other pixels
  useEffect(() => {
    const timer = setTimeout(() => drawing.current?.drawAt(scale), REST);
    return () => clearTimeout(timer);
  }, [scale, ratio]);

  return failed;
}

/**
 * Zooms the pages while the point `pinched` stays in place. If it is null, the middle of the view stays, or the top of
 * an unscrolled view.
 */
function zoom(view: HTMLElement, list: HTMLElement, scale: number, pinched: Point | null): void {
  const box = view.getBoundingClientRect();
  const middle = { x: box.left + view.clientWidth / 2, y: box.top + (view.scrollTop > 0 ? view.clientHeight / 2 : 0) };
  const { x, y } = pinched ?? middle;
  const page = pageAt(list, y);
  const before = page.getBoundingClientRect();
  list.style.setProperty("--scale", String(scale));
  const after = page.getBoundingClientRect();
  const left = moved(x, before.left, before.width, after.left, after.width);
  const top = moved(y, before.top, before.height, after.top, after.height);
  view.scrollBy({ left, top, behavior: "instant" });
}

/** Returns the page at a vertical position in the window. Between two pages, returns the lower one. */
function pageAt(list: Element, y: number): Element {
  const pages = [...list.children];
  return pages.find(page => page.getBoundingClientRect().bottom > y) ?? pages.at(-1) ?? list;
}

/** Returns how far a point moves when its page is scaled. The space around the page keeps its size. */
function moved(point: number, from: number, length: number, newFrom: number, newLength: number): number {
  const onPage = Math.min(Math.max(point - from, 0), length);
  return newFrom - from + onPage * (newLength / length - 1);
}
