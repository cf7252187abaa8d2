/*
 * Measures in the browser whether the texts on a page can be read, and returns the offending
 * texts, so an empty list means success. `runningInto` turns text nodes into boxes, one for each
 * line, trims them to what is visible, drops what is covered and compares the rest in pairs.
 * `cutSentences` asks elements whether their content overflows an ellipsis or a line clamp. The
 * helpers are inside the evaluated functions, because Playwright sends only the function's own
 * source to the page.
 */
import type { Page } from "playwright-core";

/** Pairs of texts that overlap, or touch like "$438.00" and "24 available". */
export function runningInto(page: Page): Promise<readonly string[]> {
  return page.evaluate(() => {
    // Without these options `checkVisibility` would also accept elements with `visibility: hidden`
    // or an opacity of 0.
    const isShown = { contentVisibilityAuto: true, opacityProperty: true, visibilityProperty: true };
    const isInline = (element: Element) => getComputedStyle(element).display.startsWith("inline");
    // Climbs out of inline elements to the box that lays out the line, so that the parts of one
    // sentence share a block.
    const blockOf = (element: Element): Element =>
      isInline(element) && element.parentElement ? blockOf(element.parentElement) : element;
    const isOpaque = (element: Element) => {
      const { backgroundColor, backgroundImage } = getComputedStyle(element);
      // Takes the alpha from the end of the color: "rgba(0, 0, 0, 0.5)" gives 0.5, and a color
      // without alpha counts as 1. For "rgb(1, 2, 3)" it would find the 3, but the check for
      // "rgb(" settles that case.
      const alpha = /[,/]\s*([\d.]+)\)$/.exec(backgroundColor)?.[1] ?? "1";
      return backgroundImage !== "none" || backgroundColor.startsWith("rgb(") || Number(alpha) > 0.9;
    };

    /** Visible part of a line of text. Neighboring lines may overlap by a few pixels above and below their letters. */
    function visible(rect: DOMRect, element: Element) {
      const fifth = rect.height / 5;
      const box = { left: rect.left, right: rect.right, top: rect.top + fifth, bottom: rect.bottom - fifth };
      // Trims the box to every ancestor that clips its content. A line that is scrolled out
      // entirely ends up with a right edge left of its left one, which `isSeen` rejects.
      for (let pane: Element | null = element; pane; pane = pane.parentElement) {
        if (getComputedStyle(pane).overflowX === "visible") continue;
        const edge = pane.getBoundingClientRect();
        box.left = Math.max(box.left, edge.left);
        box.right = Math.min(box.right, edge.right);
        box.top = Math.max(box.top, edge.top);
        box.bottom = Math.min(box.bottom, edge.bottom);
      }
      return box;
    }

    const isSeen = (element: Element, { left, right, top, bottom }: ReturnType<typeof visible>) => {
      // The stack begins with the topmost element. The text counts as seen if its element is in
      // the stack at the middle of the box and nothing opaque lies before it; a point outside the
      // window gives an empty stack.
      const stack = document.elementsFromPoint((left + right) / 2, (top + bottom) / 2);
      const place = stack.indexOf(element);
      return right - left > 1 && bottom - top > 1 && place >= 0 && !stack.slice(0, place).some(isOpaque);
    };

    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const lines: { element: Element; text: string; box: ReturnType<typeof visible> }[] = [];
    while (texts.nextNode()) {
      const { parentElement: element, nodeValue } = texts.currentNode;
      const text = nodeValue?.trim();
      if (!element || !text || element.closest(".spoken") || !element.checkVisibility(isShown)) continue;
      const range = document.createRange();
      range.selectNodeContents(texts.currentNode);
      const boxes = [...range.getClientRects()].map(rect => visible(rect, element));
      lines.push(...boxes.filter(box => isSeen(element, box)).map(box => ({ element, text, box })));
    }

    return lines.flatMap((one, place) =>
      lines.slice(place + 1).flatMap(other => {
        const width = Math.min(one.box.right, other.box.right) - Math.max(one.box.left, other.box.left);
        const height = Math.min(one.box.bottom, other.box.bottom) - Math.max(one.box.top, other.box.top);
        const isOneText = one.text === other.text || blockOf(one.element) === blockOf(other.element); // "$" and "438.00" may touch.
        // A negative width is a gap. If "$438.00" ends at 100 and "24 available" starts at 100.5,
        // the width is -0.5 and the pair is reported; a start at 102 gives -2 and is fine. A text
        // that begins with "·" separates itself, so it may touch but not overlap by a pixel or
        // more.
        const hasGap = /^·/.test(other.text) ? width < 1 : width < -1;
        return isOneText || height < 3 || hasGap ? [] : [`“${one.text}” and “${other.text}”`];
      }),
    );
  });
}

/** Sentences that are cut off with "…" because of missing space. Names may be cut off. */
export function cutSentences(page: Page): Promise<readonly string[]> {
  return page.evaluate(() => {
    const isShown = { contentVisibilityAuto: true, opacityProperty: true, visibilityProperty: true };
    const isCut = (box: Element) => {
      const { textOverflow, webkitLineClamp, overflowX } = getComputedStyle(box);
      const isWide = textOverflow === "ellipsis" && overflowX !== "visible" && box.scrollWidth > box.clientWidth;
      // The 2 px allow for letters that reach slightly beyond their line without any line being
      // cut off.
      return isWide || (webkitLineClamp !== "none" && box.scrollHeight > box.clientHeight + 2);
    };
    return [...document.querySelectorAll("#app *")]
      .filter(box => box.checkVisibility(isShown) && isCut(box))
      .map(box => box.textContent.trim())
      .filter(text => /[.?!](?: |$)/.test(text));
  });
}
