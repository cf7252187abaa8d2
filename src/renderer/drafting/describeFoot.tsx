import type { RefObject } from "react";
import type { DescribePaneState, DraftProposalState } from "../../core/drafting/describeView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";
import { Drafting } from "./drafting";
import { WordBox } from "./wordBox";

interface FootProps {
  readonly describe: DescribePaneState;
  readonly words: string;
  readonly onType: (words: string) => void;
  readonly box: RefObject<HTMLTextAreaElement | null>;
  readonly isBusy: boolean;
  readonly isDictating: boolean;
  readonly canDraft: boolean;
  readonly onDraft: () => void;
  readonly onDictate: () => void;
}

/**
 * Buttons at the bottom of the sheet. A draft adds its buttons in a row above, so that no button changes under the
 * pointer.
 */
export function DescribeFoot(props: FootProps) {
  const { describe, isBusy, canDraft, onDraft, onDictate } = props;
  const { working, proposal } = describe;
  const doing = <Doing describe={describe} isDictating={props.isDictating} />;
  return (
    <footer className="describe-foot line-above" onClickCapture={ignoreSecondClick}>
      {proposal && (
        <div className="describe-actions">
          <Button kind="plain" destructive locked={working !== null} onClick={() => send("discardDraft")}>
            Discard
          </Button>
          {doing}
          <Apply draft={proposal} />
        </div>
      )}
      <div className="describe-actions">
        <Button title="Close · Esc" locked={working !== null} onClick={() => send("closeDescribe")}>
          Close
        </Button>
        <Button kind="plain" title="Focus the box, then press Win+H to dictate" locked={isBusy} onClick={onDictate}>
          Dictate…
        </Button>
        {proposal ? <ChangeBox {...props} /> : doing}
        {!proposal && <KeyHint keys="Ctrl+Enter" />}
        <p hidden data-news="obstacle">
          {!proposal && !working && "Describe the quote first."}
        </p>
        <Button
          kind={proposal ? "secondary" : "primary"}
          class="describe-draft"
          title={`${proposal ? "Change the draft with what you typed" : "Draft the quote from your words"} · Ctrl+Enter`}
          locked={!canDraft}
          onClick={onDraft}
        >
          {!proposal && <Icon name="sparkles" />} {proposal ? "Change draft" : "Draft quote"}
        </Button>
      </div>
    </footer>
  );
}

/** Shows the progress of a request. When idle, explains how to dictate. */
function Doing({ describe, isDictating }: Pick<FootProps, "describe" | "isDictating">) {
  const { drafting, working, dictation } = describe;
  if (drafting) return <Drafting drafting={drafting} />;
  return working === null ? (
    <p className={classes("describe-doing caption", isDictating && "asked")} title={dictation}>
      <Icon name="keyboard" size={16} />
      <span>{dictation}</span>
    </p>
  ) : (
    <p className="describe-doing" data-news>
      <Spinner mini title="Working" />
      <span>{working}</span>
    </p>
  );
}

/** Examples with non-breaking spaces, so that each is shown whole or not at all. */
const CHANGES = ["make the uppers 42 tall", "no assembly fee", "add a pantry"].map(
  change => `“${change.replaceAll(" ", "\u00a0")}”`,
);

function ChangeBox({ words, onType, box, isBusy }: FootProps) {
  return (
    <WordBox
      boxRef={box}
      class="describe-change-box"
      label="Say or type what to change"
      placeholder={`Say or type what to change: ${CHANGES.join(", ")}`}
      words={words}
      onType={onType}
      locked={isBusy}
    />
  );
}

function Apply({ draft: { applyTitle, applyDisabled } }: { readonly draft: DraftProposalState }) {
  return (
    <Button kind="primary" class="describe-apply" locked={applyDisabled} onClick={() => send("applyDraft")}>
      {applyTitle}
    </Button>
  );
}
