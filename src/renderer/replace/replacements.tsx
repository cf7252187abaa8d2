import { type KeyboardEvent, type RefObject, useEffect, useRef } from "react";
import type { ReplacePickState, ReplaceSheetState } from "../../core/replace/replaceView";
import { withID } from "../../core/values/lists";
import { Amount, Button, classes, IconButton } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";
import { moveInList } from "./replaceKeys";

interface ReplacementsProps {
  readonly sheet: ReplaceSheetState;
  readonly search: RefObject<HTMLInputElement | null>;
}

/** Picked items, and the search for more. Space for the picked items is reserved, so that the search field doesn't move. */
export function Replacements({ sheet, search }: ReplacementsProps) {
  const section = useRef<HTMLElement>(null);

  function goToResults(event: KeyboardEvent) {
    if (event.key !== "ArrowDown") return;
    event.preventDefault();
    section.current?.querySelector<HTMLElement>(".replace-results button")?.focus();
  }

  return (
    <section ref={section} className="replacements">
      <h3 className="section-label">{sheet.replacementTitle}</h3>
      <Picks picks={sheet.picks} locked={sheet.locked} />
      <search className="replace-search" onKeyDown={goToResults}>
        <TextField
          inputRef={search}
          value={sheet.query}
          placeholder={sheet.placeholder}
          label="Search the catalog for a replacement"
          locked={sheet.locked}
          onChange={text => send("searchReplacement", text)}
        />
        <Icon name="magnifyingglass" size={14} />
        {sheet.results.length > 0 && <KeyHint keys="Enter" />}
      </search>
      <Results sheet={sheet} search={search} />
    </section>
  );
}

function Picks({ picks, locked }: Pick<ReplaceSheetState, "picks" | "locked">) {
  const list = useRef<HTMLUListElement>(null);
  const drawn = useRef(0);

  useEffect(() => {
    if (picks.length > drawn.current) list.current?.lastElementChild?.scrollIntoView({ block: "nearest" });
    drawn.current = picks.length;
  }, [picks.length]);

  if (picks.length === 0) {
    return (
      <div className="empty">
        <Icon name="arrow.triangle.swap" size={22} />
        <p className="caption">Nothing picked yet</p>
      </div>
    );
  }
  return (
    <ul ref={list} className="replace-picks scroller" onClickCapture={ignoreSecondClick}>
      {picks.map(pick => (
        <PickRow key={pick.id} pick={pick} locked={locked} />
      ))}
    </ul>
  );
}

function PickRow({ pick, locked }: { readonly pick: ReplacePickState; readonly locked: boolean }) {
  const { id, label, name, price, unpriced, quantity } = pick;
  return (
    <li aria-label={label}>
      <strong className="replace-sku">{label}</strong>
      <p className="caption one-line" title={name ?? undefined}>
        {name}
      </p>
      <p className={classes("caption figure", unpriced && "warning")}>{unpriced ? price : <Amount text={price} />}</p>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the text field is its control */}
      <label>
        <span className="caption">Qty</span>
        <TextField
          isFigure
          width={56}
          value={quantity}
          label={`Quantity of ${label}`}
          locked={locked}
          onChange={text => send("setReplacementQuantity", id, text)}
        />
      </label>
      <IconButton
        symbol="xmark"
        size={14}
        title="Take this item off the replacement"
        label={`Take ${label} off the replacement`}
        locked={locked}
        onClick={() => send("unpickReplacement", id)}
      />
    </li>
  );
}

/** Search results. The Tab key reaches only the first result, and the arrow keys move to the next ones. */
function Results({ sheet: { query, results, first, picks, noMatches, locked }, search }: ReplacementsProps) {
  function pick(id: string) {
    send("pickReplacement", id);
    search.current?.focus();
    search.current?.select();
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the arrows go from one of its buttons to the next
    <div key={query} className="replace-results scroller" onKeyDown={event => moveInList(event, search.current)}>
      {results.map(({ id, label, name }, place) => (
        <Button
          key={id}
          small
          title={name}
          tabIndex={place === 0 ? 0 : -1}
          locked={locked}
          {...(withID(picks, id) && { pressed: true })}
          onClick={() => pick(id)}
        >
          <span className="replace-sku">{label}</span>
        </Button>
      ))}
      <p hidden data-news>
        {first}
      </p>
      {noMatches && (
        <p className="caption" data-news="found">
          No catalog items match.
        </p>
      )}
    </div>
  );
}
