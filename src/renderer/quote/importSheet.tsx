import { useEffectEvent, useLayoutEffect, useRef } from "react";
import type { ReviewSerial } from "../../core/assistants/assistantsView";
import type { PastedState } from "../../core/quote/pastedText";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { Sheet } from "../controls/sheet";
import { useFileDrop } from "../controls/useFileDrop";
import { hideWithComposer } from "./hideWithComposer";
import { useImport } from "./useImport";

const ABOUT_IMPORT =
  "Paste a quote copied with Copy text or Copy simple, or use a quote picture made by Tessan. Importing replaces the current estimate and recalculates its totals.";
const ABOUT_REVIEW =
  "An AI assistant sent this quote. Importing replaces the current estimate with it and recalculates its totals; change its lines in the quote afterwards.";

interface ImportSheetProps {
  readonly pasted: PastedState;
  /**
   * Number of the AI assistant's quote that the sheet shows. The user can't edit such a quote here. Null if the user
   * opened the sheet.
   */
  readonly review: ReviewSerial;
  /** True while the quote is being created in Books. It can't be replaced during that time. */
  readonly isCreating: boolean;
  readonly onClose: () => void;
}

/** Imports a quote from a copied text or a quote picture. Nothing changes until "Import and replace" is pressed. */
export function ImportSheet({ pasted, review, isCreating, onClose }: ImportSheetProps) {
  const held = useImport(pasted, review, isCreating);
  const { picture } = pasted;
  const { error, box } = held;
  const isReview = review !== null;
  const drop = useFileDrop(({ files: [file] }) => file && held.takeFile(file));
  const sheet = useRef<HTMLElement>(null);

  // Text and picture replace each other, and the removed one may have had the focus.
  const lead = useEffectEvent(() => {
    if (picture) sheet.current?.querySelector<HTMLElement>(".primary")?.focus();
    else held.lead();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of the two has its own place to begin
  useLayoutEffect(lead, [picture]);

  return (
    <Sheet
      ref={sheet}
      label="Import a quote"
      class="writing-sheet import-sheet"
      firstFocus={box.ref}
      confirm={held.replaceQuote}
      leave={pasted.holdsWork ? hideWithComposer : onClose}
      holdsWork={false}
      {...(isReview ? {} : drop.handlers)}
    >
      <header>
        <h2 className="title">Import a quote</h2>
        <p className="caption">{isReview ? ABOUT_REVIEW : ABOUT_IMPORT}</p>
      </header>
      {picture ? (
        <PictureCard summary={picture} />
      ) : (
        <textarea
          {...box}
          className="field paste-box"
          aria-label={isReview ? "The assistant's quote text" : "Copied quote text"}
          readOnly={isCreating || isReview}
        />
      )}
      {!isReview && (
        <section className={classes("drop-zone", drop.isOver && "targeted")} aria-label="Quote picture">
          <Icon name="photo" size={16} />
          <p>{picture ? "Drop another quote picture here" : "Drop a quote picture here"}</p>
          {picture && (
            <Button kind="plain" small onClick={held.putPictureAside}>
              Use text instead
            </Button>
          )}
          <Button small locked={isCreating} onClick={held.choosePicture}>
            Choose picture…
          </Button>
        </section>
      )}
      {error && (
        <p className="sheet-error selectable" data-news="problem">
          {error}
        </p>
      )}
      <footer className="button-row">
        <LeaveButton leave={onClose} />
        <KeyHint keys="Ctrl+Enter" />
        <Button kind="primary" locked={!held.canImport} onClick={held.replaceQuote}>
          Import and replace
        </Button>
      </footer>
    </Sheet>
  );
}

function PictureCard({ summary }: { readonly summary: string }) {
  return (
    <div className="card tinted import-picture">
      <h3 className="section-label">
        <Icon name="photo" /> Quote picture
      </h3>
      <strong className="selectable" data-news>
        {summary}
      </strong>
      <p className="caption">
        Its items, prices, and customer come back with the picture's name, phone, project, quote number, and picture
        charges.
      </p>
    </div>
  );
}
