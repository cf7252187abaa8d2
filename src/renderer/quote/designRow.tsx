/*
 * Shows the design that a quote belongs to, and a separate notice for the composer. Both only draw
 * the text they are given; the one action, opening the design, goes out as a message.
 */
import type { QuoteDesignState } from "../../core/quote/quoteView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

export function DesignRow({ design: { title, canOpen, notes, reference } }: { readonly design: QuoteDesignState }) {
  // The message to open the design carries no ID, so its receiver has to know which design the
  // quote has. Each note is its own React key, so the notes must differ.
  return (
    <section className="quote-design" aria-label="Plandrel design">
      <Icon name="square.grid.2x2" />
      <h3 className="one-line selectable" title={title}>
        {title}
      </h3>
      {canOpen && (
        <Button kind="plain" small title="Open this design in the Plandrel" onClick={() => send("openDesign")}>
          <Icon name="arrow.up.right.square" /> Open design
        </Button>
      )}
      {notes.map(note => (
        <p key={note} className="caption selectable design-note">
          {note}
        </p>
      ))}
      <p className="caption selectable">{reference}</p>
    </section>
  );
}

/** Warning near the Create button that Books already has another quote for the design. */
export function PlandrelNote({ text }: { readonly text: string }) {
  return (
    <p className="quote-notice plandrel-note caption selectable line-above" title={text}>
      <Icon name="square.grid.2x2" />
      <span>{text}</span>
    </p>
  );
}
