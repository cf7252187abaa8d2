import { type ReactNode, useLayoutEffect, useRef } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import type { RecordReading } from "../../core/panel/resultsView";
import { Button, classes, IconButton, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { clickThenSearch } from "./returnToSearch";
import { send } from "./send";

/** The right half of a search mode's pane: the selected record. */
export function Detail({ id, children }: { readonly id: string; readonly children: ReactNode }) {
  const column = useRef<HTMLElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another record is read from its top
  useLayoutEffect(() => {
    column.current?.scrollTo(0, 0);
  }, [id]);

  return (
    <article ref={column} className="detail scroller">
      {children}
    </article>
  );
}

export function NothingSelected({ symbol, text }: { readonly symbol: SymbolName; readonly text: string }) {
  return (
    <div className="empty">
      <Icon name={symbol} size={36} />
      <p>{text}</p>
    </div>
  );
}

interface DetailHeadProps {
  readonly picture?: ReactNode;
  /** What kind of record it is. */
  readonly label: string;
  readonly status: ReactNode;
  readonly title: string;
  /** The title names whom the record is about. */
  readonly isPerson?: boolean;
  readonly openTitle: string;
  readonly openDisabled: boolean;
  readonly class?: string;
  /** What stands below the title. */
  readonly children: ReactNode;
}

export function DetailHead(props: DetailHeadProps) {
  const { picture, label, status, title, isPerson, openTitle, openDisabled, children } = props;
  return (
    <header className={classes("detail-head", props.class)}>
      {picture}
      <p className="section-label">
        {label}
        {status && <> · {status}</>}
      </p>
      <h2 className={classes("title selectable", isPerson && "person-name", title.length > 90 && "long")}>{title}</h2>
      <div>{children}</div>
      <IconButton
        symbol="arrow.up.right.square"
        title={openTitle}
        disabled={openDisabled}
        onClick={() => send("openSelectedInZoho")}
      />
    </header>
  );
}

interface SectionProps {
  readonly title: string;
  readonly aside?: ReactNode;
  readonly children: ReactNode;
}

export function Section({ title, aside, children }: SectionProps) {
  return (
    <section className="detail-section">
      <header>
        <h3 className="section-label">{title}</h3>
        {aside && <span className="caption">{aside}</span>}
      </header>
      {children}
    </section>
  );
}

interface SetupMessageProps {
  readonly text: string;
  /** Settings can mend that. */
  readonly showSettings?: boolean;
}

/** Why a section can't be used now. */
export function SetupMessage({ text, showSettings = true }: SetupMessageProps) {
  return (
    <div className="setup-message caption">
      <p>{text}</p>
      {showSettings && (
        <Button small onClick={() => send("showSettings")}>
          Settings
        </Button>
      )}
    </div>
  );
}

interface DetailActionsProps {
  readonly reading: RecordReading;
  /** What Refresh reads again: "this item". */
  readonly noun: string;
  readonly children: ReactNode;
}

/** The record's own buttons, and Refresh at the right. */
export function DetailActions({ reading, noun, children }: DetailActionsProps) {
  return (
    <div className="button-row">
      {children}
      <span className="detail-refresh">
        {reading.refreshing && <Spinner mini title={`Refreshing ${noun}`} />}
        <Button
          kind="plain"
          title={`Refresh ${noun} · Ctrl+R`}
          disabled={reading.refreshDisabled}
          onClick={() => send("refreshSelected")}
        >
          <Icon name="arrow.clockwise" /> Refresh
        </Button>
      </span>
    </div>
  );
}

export const addSelectedToQuote = clickThenSearch(() => send("addSelectedToQuote"));

interface DetailFootProps {
  readonly reading: RecordReading;
  /** The button that leads to Settings, while Zoho denies the record. */
  readonly settingsLabel?: string | null;
}

/** How old the record is, and why it isn't newer. */
export function DetailFoot({ reading: { detailError, freshness }, settingsLabel }: DetailFootProps) {
  return (
    <>
      {(detailError || settingsLabel) && (
        <div className="detail-problem banner">
          <Icon name="exclamationmark.triangle" size={16} />
          <div>
            {detailError && (
              <span className="selectable" role="alert">
                {detailError}
              </span>
            )}
            {settingsLabel && (
              <Button small onClick={() => send("showSettings")}>
                {settingsLabel}
              </Button>
            )}
          </div>
        </div>
      )}
      <p className="caption">{freshness}</p>
    </>
  );
}
