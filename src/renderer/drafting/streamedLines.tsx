import { useLayoutEffect, useRef } from "react";
import type { DraftingState, StreamedLineState } from "../../core/drafting/describeView";
import { DraftSign } from "./draftLine";

/** Lines that the AI has drafted so far. Keeps the newest line visible. */
export function StreamedLines({ lines, soFar }: Pick<DraftingState, "lines" | "soFar">) {
  const list = useRef<HTMLUListElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new line counts
  useLayoutEffect(() => {
    list.current?.lastElementChild?.scrollIntoView({ block: "nearest" });
  }, [lines.length]);

  return (
    <section className="draft-streamed" aria-label="Lines being drafted, not checked yet">
      <header>
        <h3 className="section-label">Drafting…</h3>
        <p className="caption">Not checked yet · nothing changes until you apply</p>
      </header>
      <p hidden data-news>
        {soFar}
      </p>
      <ul ref={list}>
        {lines.map((line, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines are only added, and two may have one SKU
          <StreamedLine key={place} line={line} />
        ))}
      </ul>
    </section>
  );
}

function StreamedLine({ line }: { readonly line: StreamedLineState }) {
  const { sku, name, quantity, removes, area, assumed } = line;
  return (
    <li>
      <DraftSign mark={removes ? "remove" : "keep"} sign={removes ? "−" : "·"} />
      <p>
        <strong className="draft-sku">{sku}</strong> {quantity}{" "}
        {assumed && <span className="badge assumed">Assumed</span>}
      </p>
      <p className="caption">{area}</p>
      {name && (
        <p className="caption draft-name" title={name}>
          {name}
        </p>
      )}
    </li>
  );
}
