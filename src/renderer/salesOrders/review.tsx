import { type ComponentProps, useState } from "react";
import type { CheckLevel } from "../../core/salesOrders/salesOrderCheck";
import type { PassedCheck, ReviewNote, ReviewState } from "../../core/salesOrders/salesOrdersView";
import { joinPresent } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ToldChange } from "../controls/toldChange";
import { Warning } from "../controls/warning";
import { send } from "../panel/send";
import { Carousel } from "./carousel";
import { Fixes } from "./fixForm";
import { levelTint } from "./levels";

interface ReviewProps {
  readonly review: ReviewState;
}

/** Shows the check results of a quote, with the corrections and the submit button. */
export function Review({ review }: ReviewProps) {
  const { notes, passed, submitted, notice } = review;
  return (
    <div className="stack loose review">
      <Head review={review} />
      <Stages review={review} />
      {submitted ? (
        <Outcome review={review} />
      ) : (
        <Carousel review={review}>
          <Outcome review={review} />
        </Carousel>
      )}
      {notes.length > 0 && (
        <ul className="figure-rows review-notes lines-between" aria-label="Passed, with notes">
          {notes.map(note => (
            <Note key={note.id} review={review} note={note} />
          ))}
        </ul>
      )}
      {passed.length > 0 && <Passed review={review} />}
      {submitted ? <Warning text={notice} /> : <Foot review={review} />}
    </div>
  );
}

const BADGE: { readonly [Level in CheckLevel]: string } = { error: "danger", warning: "warning", pass: "success" };

function Head({ review: { estimateID, number, badge, summary, submitted, canRecheck } }: ReviewProps) {
  return (
    <header>
      <h3>
        <strong className="document-number selectable">{number}</strong>{" "}
        <b className={`badge ${BADGE[badge.level]}`}>{badge.text}</b>
      </h3>
      {!submitted && (
        <Button
          class="flush at-end"
          kind="plain"
          small
          locked={!canRecheck}
          onClick={() => send("recheckSalesOrder", estimateID)}
        >
          <span aria-hidden>↻</span> Recheck
        </Button>
      )}
      <p className="caption selectable section-details">{summary}</p>
    </header>
  );
}

const MARK: { readonly [Level in CheckLevel]: string } = { error: "✕", warning: "!", pass: "✓" };
const SPOKEN: { readonly [Level in CheckLevel]: string } = { error: "Error", warning: "Warning", pass: "Passed" };

function Stages({ review: { stages } }: ReviewProps) {
  return (
    <ol className="review-stages caption" aria-label="Checks by stage">
      {stages.map(({ title, level }) => (
        <li key={title} className="toned" {...levelTint(level)}>
          <span aria-hidden>{level ? MARK[level] : "→"}</span> {title}
          {level && <span className="spoken">: {SPOKEN[level]}</span>}
        </li>
      ))}
    </ol>
  );
}

/** Message that every check has passed, or that the quote was submitted. */
function Outcome({ review: { estimateID, submitted } }: ReviewProps) {
  return (
    <div className="card review-outcome" {...levelTint("pass")}>
      <span className="toned" aria-hidden>
        ✓
      </span>
      {/* Read out by screen readers after the submission, when there is no footer to do so. */}
      <h4 data-news={submitted ? true : undefined}>{submitted?.title ?? "Every check passed"}</h4>
      <p className="caption section-details">{submitted?.detail ?? "Nothing to fix or acknowledge."}</p>
      {submitted?.open && (
        <div className="button-row section-details">
          <Button
            title="Show this sales order in Tessan's Sales orders"
            onClick={() => send("showSalesOrderInTessan", estimateID)}
          >
            <Icon name="arrow.right.circle" /> {submitted.open}
          </Button>
        </div>
      )}
    </div>
  );
}

interface NoteProps extends ReviewProps {
  readonly note: ReviewNote;
}

function Note({ review, note: { isStrong, title, summary, detail, fixes, fixLabel } }: NoteProps) {
  const [isOpen, open] = useState(false);
  const said = joinPresent([summary, ...detail], "\n");
  return (
    <li>
      <span
        className="toned"
        {...levelTint(isStrong ? "warning" : "info")}
        role="img"
        aria-label={isStrong ? "Passed, worth asking about" : "Passed, a note"}
      >
        {isStrong ? "!" : "i"}
      </span>
      <strong>{title}</strong>
      {fixLabel && !isOpen && (
        <Button kind="plain" small label={`${fixLabel} ${title}`} onClick={() => open(true)}>
          {fixLabel}
        </Button>
      )}
      {said && <p className="caption written section-details">{said}</p>}
      {isOpen && <OpenedFixes review={review} fixes={fixes} />}
    </li>
  );
}

function Passed({ review }: ReviewProps) {
  const { passed } = review;
  const [isOpen, open] = useState(false);
  return (
    <div>
      <Button class="flush" kind="plain" small expanded={isOpen} onClick={() => open(!isOpen)}>
        <span aria-hidden>✓</span> {passed.length} {passed.length === 1 ? "check" : "checks"} passed
        <Icon name={isOpen ? "chevron.up" : "chevron.down"} size={12} />
      </Button>
      {isOpen && (
        <ul className="figure-rows lines-between">
          {passed.map(check => (
            <PassedRow key={check.id} review={review} check={check} />
          ))}
        </ul>
      )}
    </div>
  );
}

interface PassedRowProps extends ReviewProps {
  readonly check: PassedCheck;
}

function PassedRow({ review, check: { title, summary, fix } }: PassedRowProps) {
  const [isOpen, open] = useState(false);
  return (
    <li>
      <strong>{title}</strong>
      {fix && !isOpen && (
        <Button kind="plain" small label={`Change ${title}`} onClick={() => open(true)}>
          Change
        </Button>
      )}
      {summary && <p className="caption selectable section-details">{summary}</p>}
      {fix && isOpen && <OpenedFixes review={review} fixes={[fix]} />}
    </li>
  );
}

/** Shows the corrections in place of the button that opened them, and focuses the first field. */
function OpenedFixes(props: ComponentProps<typeof Fixes>) {
  return (
    <div ref={takeFocus} className="stack loose section-details">
      <Fixes {...props} />
    </div>
  );
}

function takeFocus(fixes: HTMLElement | null): void {
  fixes?.querySelector<HTMLElement>("input, select, button")?.focus();
}

function Foot({ review }: ReviewProps) {
  const { estimateID, busy, footer, isHeldUp, submitLabel, canSubmit, isUnused, notice } = review;
  return (
    <footer className="line-above">
      <Warning class="section-details" text={notice} />
      <p className="caption review-left" tabIndex={-1} data-news="obstacle">
        {busy && <Spinner mini title="Working on the sales order" />} {footer}
      </p>
      <ToldChange text={isHeldUp ? null : footer} />
      {/* A new label creates a new button, so that a second press doesn't trigger its action. */}
      <Button
        key={submitLabel}
        kind="primary"
        locked={!canSubmit}
        onClick={() => send(isUnused ? "useSalesOrderFixes" : "submitSalesOrder", estimateID)}
      >
        {submitLabel}
      </Button>
    </footer>
  );
}
