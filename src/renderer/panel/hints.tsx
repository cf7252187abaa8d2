import { useLayoutEffect, useRef } from "react";
import type { Hint } from "../../core/panel/panelView";
import { KeyHint } from "../controls/keys";

/** Shows as many keyboard hints as fit on the line. The least useful are hidden first. */
export function Hints({ hints }: { readonly hints: readonly Hint[] }) {
  const line = useRef<HTMLDivElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measured again for other words, not for each pushed copy
  useLayoutEffect(() => {
    const element = line.current;
    if (!element) return;
    const observer = new ResizeObserver(() => showWhatFits(element, hints));
    observer.observe(element);
    return () => observer.disconnect();
  }, [JSON.stringify(hints)]);

  return (
    <div ref={line} className="footer-hints">
      {hints.map(({ keys, label }) => (
        <KeyHint key={keys} keys={keys} label={label} />
      ))}
    </div>
  );
}

function showWhatFits(line: HTMLElement, hints: readonly Hint[]): void {
  const drawn = hints.map(({ rank }, place) => ({ rank, element: line.children[place] }));
  for (const { element } of drawn) element?.removeAttribute("hidden");
  for (const { element } of drawn.toSorted((one, other) => other.rank - one.rank)) {
    if (line.scrollWidth > line.clientWidth) element?.setAttribute("hidden", "");
  }
}
