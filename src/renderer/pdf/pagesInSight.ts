import { pdfDrawScale } from "../../core/pdf/pdfZoom";
import type { PdfPages } from "./pdfPages";

/** Margin around the visible area. Pages within this margin are drawn in advance. */
const MARGIN = "60% 0px";

/**
 * Draws the pages of a PDF that are visible or nearby, and frees the memory of all others. The view has one canvas for
 * each page, in order.
 */
export class PagesInSight {
  private readonly canvases: readonly HTMLCanvasElement[];
  /** Canvases of visible and nearby pages, with the scale at which each was drawn. */
  private readonly near = new Map<HTMLCanvasElement, number>();
  private readonly observer: IntersectionObserver;

  constructor(
    private readonly pages: PdfPages,
    private readonly view: Element,
    private scale: number,
    private readonly failed: (index: number) => void,
  ) {
    this.canvases = [...view.querySelectorAll("canvas")];
    this.observer = new IntersectionObserver(changes => this.follow(changes), { root: view, rootMargin: MARGIN });
    for (const canvas of this.canvases) this.observer.observe(canvas);
  }

  /**
   * Redraws pages at a new scale, beginning in the middle of the view. Until a page is ready, the browser stretches its
   * old drawing.
   */
  drawAt(scale: number): void {
    this.scale = scale;
    const view = middle(this.view);
    const distance = (canvas: Element) => Math.abs(middle(canvas) - view);
    for (const canvas of [...this.near.keys()].sort((one, other) => distance(one) - distance(other))) this.draw(canvas);
  }

  end(): void {
    this.observer.disconnect();
    for (const canvas of this.near.keys()) this.pages.release(canvas);
  }

  private follow(changes: readonly IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting } of changes) {
      const canvas = target as HTMLCanvasElement;
      if (isIntersecting === this.near.has(canvas)) continue;
      if (isIntersecting) {
        this.draw(canvas);
      } else {
        this.near.delete(canvas);
        this.pages.release(canvas);
      }
    }
  }

  private draw(canvas: HTMLCanvasElement): void {
    const index = this.canvases.indexOf(canvas);
    const { width = 1, height = 1 } = this.pages.sizes[index] ?? {};
    const scale = pdfDrawScale(this.scale, devicePixelRatio, width, height);
    if (this.near.get(canvas) === scale) return;
    this.near.set(canvas, scale);
    this.pages.draw(index, canvas, scale).catch(() => this.failed(index));
  }
}

function middle(element: Element): number {
  const { top, bottom } = element.getBoundingClientRect();
  return (top + bottom) / 2;
}
