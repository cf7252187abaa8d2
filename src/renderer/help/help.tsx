import { Fragment, useEffect, useLayoutEffect, useRef } from "react";
import { WINDOW_TITLES } from "../../core/bridge/windows";
import type { HelpRow, HelpWindowState } from "../../core/help/helpView";
import { Button, IconButton } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { LIST_ID, optionID, scrollByPageKey, useScrollToSelected } from "../controls/lists";
import { SearchInput } from "../controls/searchInput";
import { Article } from "./article";
import { send } from "./send";

export function Help({ state }: { readonly state: HelpWindowState }) {
  const { query, results, selected } = state;

  useEffect(() => {
    const listen = (event: KeyboardEvent) => scrollByPageKey(event, document.querySelector(".help-article"));
    document.addEventListener("keydown", listen);
    return () => document.removeEventListener("keydown", listen);
  }, []);

  return (
    <div className="help panes">
      <nav className="help-topics line-beside">
        <h1 className="spoken">{WINDOW_TITLES.help}</h1>
        <Search state={state} />
        {results.length > 0 ? (
          <Topics rows={results} query={query} />
        ) : (
          <div className="empty" data-news="found" data-turn={query}>
            <Icon name="questionmark.circle" size={36} />
            <h2>No matching topics</h2>
            <p>Try a shorter word, such as “quote” or “sync.”</p>
          </div>
        )}
        <footer className="caption line-above">
          <Button kind="plain" small onClick={() => send("startTour")}>
            <Icon name="play.circle" size={14} /> Take the tour
          </Button>
          <KeyHint keys="↑↓" label="Browse" />
        </footer>
      </nav>
      {selected ? (
        <Article key={selected.id} article={selected} />
      ) : (
        <div className="empty">
          <Icon name="book" size={36} />
          <p>Choose a topic to read it</p>
        </div>
      )}
    </div>
  );
}

function Search({ state: { query, results, selected, focusRequest, typesOn } }: { readonly state: HelpWindowState }) {
  const box = useRef<HTMLDivElement>(null);

  function clear() {
    send("setQuery", "");
    box.current?.querySelector("input")?.focus();
  }

  return (
    <div ref={box} className="help-search">
      <Icon name="magnifyingglass" size={14} />
      <SearchInput
        class="field"
        value={query}
        placeholder="Search help"
        label="Search help topics"
        hasList={results.length > 0}
        selectedID={selected?.id}
        focusRequest={focusRequest}
        typesOn={typesOn}
        onChange={text => send("setQuery", text)}
      />
      {query !== "" && <IconButton symbol="xmark.circle.fill" size={14} title="Clear search" onClick={clear} />}
    </div>
  );
}

function Topics({ rows, query }: { readonly rows: readonly HelpRow[]; readonly query: string }) {
  const list = useScrollToSelected(rows, query);

  // Scrolls to the best matches, even if the selected topic is further down.
  useLayoutEffect(() => {
    if (query.trim()) list.current?.scrollTo(0, 0);
  }, [query, list]);

  return (
    <div
      ref={list}
      id={LIST_ID}
      className="help-list scroller"
      role="listbox"
      aria-label="Help topics"
      tabIndex={-1}
      onMouseDown={event => event.preventDefault()} // Keeps the focus in the search field.
    >
      {rows.map(({ id, title, summary, symbol, selected, heading }) => (
        <Fragment key={id}>
          {heading && (
            <p className="section-label" aria-hidden>
              {heading}
            </p>
          )}
          <button
            id={optionID(id)}
            type="button"
            className="row help-row"
            role="option"
            tabIndex={-1}
            aria-selected={selected}
            aria-label={title}
            onClick={() => send("select", id)}
          >
            <Icon name={symbol} size={16} />
            <span>{title}</span>
            <span className="caption two-lines">{summary}</span>
          </button>
        </Fragment>
      ))}
    </div>
  );
}
