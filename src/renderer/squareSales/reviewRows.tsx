/*
 * Lists review items, each with its texts, action buttons and at most one open form. An item's
 * draft comes from `useUnsent` under a place made from its id and holds both the open action and
 * the typed values. The buttons change which action is open, and `ActionForm` changes the rest and
 * sends the request. Once `outcome` isn't null, the buttons are disabled and the form is no longer
 * drawn.
 */
import { useState } from "react";
import type { ReviewAction } from "../../core/squareSales/review/reviewAction";
import { type ReviewRow, reviewFormPlace } from "../../core/squareSales/squareSalesView";
import { Button } from "../controls/controls";
import { useUnsent } from "../panel/unsent";
import { NamedRow } from "../shop/namedRow";
import { RowTexts } from "../shop/rowTexts";
import { tint } from "../shop/tone";
import { ActionForm, type Typed } from "./actionForm";
import { Held } from "./held";

export function ReviewRows({ rows }: { readonly rows: readonly ReviewRow[] }) {
  if (rows.length === 0) return null;
  return (
    <ul className="shop-rows">
      {rows.map(row => (
        <Item key={row.id} item={row} />
      ))}
    </ul>
  );
}

interface ReviewForm extends Typed {
  readonly open: ReviewAction | null;
}

/**
 * One object is the starting draft of all items, so a change must build a new object, as the
 * spreads in `Actions` do, and never write to this one.
 */
const EMPTY: ReviewForm = { open: null, record: "", reason: "", isConfirmed: false };

interface ItemProps {
  readonly item: ReviewRow;
}

function Item({ item }: ItemProps) {
  const { id, title, name, when, message, claim, selfClearing, resolution, restriction, outcome } = item;
  // "A · B · C" gives the subject "A" and the rest " · B · C", with the separators put back when
  // it is drawn. A title without a separator leaves `rest` empty.
  const [subject = "", ...rest] = title.split(" · ");
  return (
    <NamedRow id={id} name={name}>
      <RowTexts
        title={subject}
        tone={(resolution ?? outcome) !== null ? "success" : "warning"}
        state={<b className="person-name">{rest.map(part => ` · ${part}`)}</b>}
        when={when}
      />
      <p>{message}</p>
      <div className="caption">
        {[claim, selfClearing, resolution, restriction].map(text => text && <p key={text}>{text}</p>)}
      </div>
      <Actions item={item} />
      <Held row={item} />
      {outcome !== null && (
        <p className="caption toned square-notice" {...tint("success")} data-news>
          {outcome}
        </p>
      )}
    </NamedRow>
  );
}

/**
 * Buttons and form for a Square transaction that staff must check by hand. Typed text is kept when the user switches to
 * another action.
 */
function Actions({ item: { id, busy, actions, outcome } }: ItemProps) {
  const [form, change] = useUnsent(reviewFormPlace(id), EMPTY);
  /** Action whose button the user clicked last. Its form takes the focus. */
  const [pressed, press] = useState<ReviewAction | null>(null);
  const { open } = form;
  // Undefined if no form is open, or if the item no longer offers the open action. No form is
  // drawn then, but the draft stays.
  const offer = actions.find(({ action }) => action === open);
  // Has to come after the hooks: React needs the same hooks in each render, even when an item has
  // lost its actions.
  if (actions.length === 0) return null;
  return (
    <>
      <div className="button-row">
        {actions.map(({ action, label }) => (
          <Button
            key={action}
            small
            expanded={action === open}
            disabled={outcome !== null}
            locked={busy !== null}
            onClick={() => {
              // `pressed` isn't part of the draft and starts as null, so a form that is already
              // open when the row mounts doesn't grab the focus.
              press(action);
              // Pressing the button of the open action folds its form; pressing another one
              // switches over in a single step.
              change({ ...form, open: action === open ? null : action });
            }}
          >
            {label}
          </Button>
        ))}
      </div>
      {offer && outcome === null && (
        <ActionForm
          key={open}
          itemID={id}
          offer={offer}
          isBusy={busy !== null}
          isNew={open === pressed}
          typed={form}
          onType={changes => change({ ...form, ...changes })}
          onClose={() => change({ ...form, open: null })} // Keep the typed text, in case the action fails.
        />
      )}
    </>
  );
}
