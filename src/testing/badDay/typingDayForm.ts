/*
 * Describes forms of the panel as sets of functions that open a form, type into its fields, read
 * back what it shows, and submit, leave or drop it, so that unlike forms can be driven in the same
 * way. The factories cover record editors, messages, forms tied to the quote composer, and texts
 * that the panel's state keeps by place. They act by sending intents to a seller and read the
 * outcome from the panel's state, or from the app's models where a record's ID is needed. An entry
 * writes a text made from its mark and returns the text to look for afterwards.
 */
import { DocumentKind } from "../../core/documents/documentKind";
import type { DocumentDetail } from "../../core/documents/documentsView";
import type { MessageChannel } from "../../core/messages/messageChannel";
import type { PanelIntents, PanelState } from "../../core/panel/panelView";
import { SearchMode } from "../../core/panel/searchMode";
import type { UnsentPlace } from "../../core/panel/unsentTexts";
import type { Seller } from "./seller";
import { ITEMS, PAIR } from "./typingDayShop";

/**
 * Used as owner and as shown ID where a form belongs to the composer's quote and not to a record.
 */
export const COMPOSER = "the composer";

/** Types or picks something in a field, and returns the text that the form must show then. */
export type Entry = (seller: Seller, mark: number, id: string) => string;

interface Shown {
  readonly id: string;
  readonly texts: unknown;
  /** Tells apart several texts for one record, such as a failed message and the next one. */
  readonly one?: unknown;
}

/** Form in which users type, for one record or for the quote in the composer. */
export interface Form {
  /**
   * Values to pass as `id` to the functions below: record IDs, a place of unsent texts, or
   * `COMPOSER`.
   */
  readonly owners: readonly string[];
  readonly open: (seller: Seller, id: string) => void;
  /** Visible texts, and the ID of their record. Null if the form isn't shown. */
  readonly shown: (state: PanelState, seller: Seller) => Shown | null;
  readonly entries: { readonly [field: string]: Entry };
  /** Makes the form show everything that it holds. */
  readonly unfold?: (seller: Seller) => void;
  readonly submit?: (seller: Seller, id: string) => void;
  /** Leaves the form like Escape. The typed text must stay. */
  readonly leave?: (seller: Seller) => void;
  readonly drop: (seller: Seller, id: string) => void;
}

/**
 * Names of the intents that take exactly two strings, such as a field and its text. Others become
 * `never` and drop out of the union.
 */
type TypedIn = {
  [Name in keyof PanelIntents]: Parameters<PanelIntents[Name]> extends [string, string] ? Name : never;
}[keyof PanelIntents];

/**
 * The closing full stop ends the number, so "Mark-1." isn't found inside "Mark-12.".
 */
export function words(write: (seller: Seller, text: string, id: string) => void): Entry {
  return (seller, mark, id) => {
    const text = `Mark-${mark}.`;
    write(seller, text, id);
    return text;
  };
}

/** Types a number, for a field that accepts nothing else. */
export function figure(write: (seller: Seller, text: string, id: string) => void): Entry {
  // Mark 7 gives "107.37". Adding 100 keeps marks from 0 to 899 at three digits before the point,
  // so none of these figures contains another.
  return (seller, mark, id) => {
    const text = `${100 + mark}.37`;
    write(seller, text, id);
    return text;
  };
}

/**
 * For a choice instead of a text. The mark is ignored, so the expected text is the same each time.
 */
export function picked(text: string, pick: (seller: Seller) => void): Entry {
  return seller => {
    pick(seller);
    return text;
  };
}

export function editor(
  mode: SearchMode,
  intent: Extract<TypedIn, `update${string}Edit`>,
  fields: readonly string[],
): Form {
  // Must equal the `what` of the open editor, or `shown` returns null. Items and customers have no
  // singular of their own here, so the last letter of the title is cut off.
  const what = DocumentKind.isKind(mode) ? DocumentKind.singular(mode) : SearchMode.title(mode).slice(0, -1);
  return {
    owners: mode === "items" ? [ITEMS.wall, ITEMS.hinge] : PAIR,
    open: (seller, id) => {
      goTo(seller, mode, id);
      seller.send("editSelected");
    },
    // The state holds the fields but the record's ID comes from the app's editors, so both must be
    // there and of this kind.
    shown: ({ editor: sheet }, { app }) => {
      const named = app.editors.open?.named;
      return sheet && named?.what === what ? { id: named.id, texts: sheet } : null;
    },
    entries: {
      ...Object.fromEntries(fields.map(field => [field, words((seller, text) => seller.send(intent, field, text))])),
      ...(intent === "updateRecordEdit" && { line: words(describeLine) }),
    },
    // Does the step that the editor waits for. A confirmation goes before reopening, and saving is
    // left for when neither is shown.
    submit: seller => {
      const { confirmation, showReopen } = seller.state.editor ?? {};
      seller.send(confirmation ? "confirmEdit" : showReopen ? "reopenEdit" : "saveEdit");
    },
    leave: seller => seller.send("leaveEdit"),
    drop: seller => seller.send("closeEdit"),
  };
}

/**
 * Writes to the first line of the record. Nothing is sent if the record has no lines or another
 * editor is open.
 */
function describeLine(seller: Seller, text: string): void {
  const { editor: sheet } = seller.state;
  const [line] = (sheet?.editor === "record" && sheet.record?.lines) || [];
  if (line) seller.send("updateRecordLine", line.key, "description", text);
}

export function message(channel: MessageChannel): Form {
  const subject = words((seller, text) => seller.send("updateMessage", "subject", text));
  return {
    owners: PAIR,
    open: (seller, id) => {
      goTo(seller, "quotes", id);
      seller.send("messageDocument", id, channel);
    },
    // Passes the form object as `one`, because a failed message and the next one can have the same
    // target.
    shown: ({ message: sheet }, { app }) => {
      const { form } = app.messages;
      return sheet && form?.channel === channel ? { id: form.target.id, texts: sheet, one: form } : null;
    },
    entries: {
      ...(channel === "email" && { subject }),
      body: words((seller, text) => seller.send("updateMessage", "body", text)),
    },
    submit: seller => {
      // The recipient is filled in right before sending, in the form that the channel needs: an
      // address or a phone number.
      seller.send("updateMessage", "to", channel === "email" ? "ann@mail.example" : "6145550100");
      seller.send("sendMessage");
    },
    leave: seller => seller.send("leaveMessage"),
    drop: seller => seller.send("closeMessage"),
  };
}

/** Form in the composer or over it. Leaving it hides the composer. */
export function ofComposer({
  open,
  shown,
  ...form
}: Pick<Form, "entries" | "unfold" | "submit" | "drop" | "leave"> & {
  open(seller: Seller): void;
  shown(state: PanelState): unknown;
}): Form {
  return {
    owners: [COMPOSER],
    open: seller => {
      // The composer needs a line before its forms can open, so an empty draft gets the base item.
      // `goTo` hides the composer, so this has to come before showing it.
      if (seller.app.quote.draft.lines.length === 0) {
        goTo(seller, "items", ITEMS.base);
        seller.send("addSelectedToQuote");
      }
      // The intent is a toggle and would hide a composer that is already shown.
      if (!seller.state.quote) seller.send("toggleQuoteComposer");
      open(seller);
    },
    // Only null and undefined mean that the form is hidden. An empty text or list still counts as
    // shown.
    shown: state => {
      const texts = shown(state);
      return texts === null || texts === undefined ? null : { id: COMPOSER, texts };
    },
    leave: seller => seller.send("toggleQuoteComposer"),
    ...form,
  };
}

/** Form whose unsent text is part of the panel's state, by its place. */
export function kept(
  place: UnsentPlace,
  sheet: { open(seller: Seller): void; isShown(state: PanelState): boolean; close(seller: Seller): void },
): Form {
  return {
    owners: [place],
    open: sheet.open,
    // A place without a kept text reads as empty, not as a hidden form.
    shown: state => (sheet.isShown(state) ? { id: place, texts: state.unsent[place] ?? "" } : null),
    entries: { text: words((seller, text) => seller.send("keepUnsent", place, text)) },
    leave: sheet.close,
    // Closing alone keeps the text, as `leave` needs, so dropping must empty it first.
    drop: seller => {
      seller.send("keepUnsent", place, "");
      sheet.close(seller);
    },
  };
}

/**
 * For a text in a document's own pane. There is nothing to close, so leaving does nothing and
 * dropping just empties the text.
 */
export function keptBeside(mode: DocumentKind, id: string, place: UnsentPlace): Form {
  return kept(place, {
    open: seller => goTo(seller, mode, id),
    isShown: state => state.searchMode === mode && detail(state)?.id === id,
    close: () => {},
  });
}

/**
 * Null while the composer is shown, even if a document is still selected behind it.
 */
export function detail({ quote, documents }: PanelState): DocumentDetail | null {
  return quote ? null : (documents?.detail ?? null);
}

/**
 * Clears the query before selecting, so that an earlier search doesn't narrow the list in which
 * the record is chosen.
 */
export function goTo(seller: Seller, mode: SearchMode, id: string): void {
  seller.send("hideQuoteComposer");
  seller.send("switchMode", mode);
  seller.send("setQuery", "");
  if (DocumentKind.isKind(mode)) seller.send("selectDocument", id);
  else seller.send(mode === "items" ? "selectItem" : "selectCustomer", id);
}
