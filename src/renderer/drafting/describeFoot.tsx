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

export function DescribeFoot(props: FootProps) {
  const { describe, isBusy, canDraft } = props;
  const { working, proposal } = describe;
  return (
    <footer className="describe-foot line-above" onClickCapture={ignoreSecondClick}>
      {proposal && <ChangeRow {...props} />}
      <div className="describe-actions">
        <Button title="Close · Esc" locked={working !== null} onClick={() => send("closeDescribe")}>
          Close
        </Button>
        {proposal ? (
          <Button kind="plain" destructive locked={working !== null} onClick={() => send("discardDraft")}>
            Discard
          </Button>
        ) : (
          <Dictate locked={isBusy} onClick={props.onDictate} />
        )}
        <Doing describe={describe} isDictating={props.isDictating} />
        {proposal ? (
          <Apply draft={proposal} />
        ) : (
          <>
            <KeyHint keys="Ctrl+Enter" />
            <Button
              kind="primary"
              title="Draft the quote from your words · Ctrl+Enter"
              locked={!canDraft}
              onClick={props.onDraft}
            >
              <Icon name="sparkles" /> Draft quote
            </Button>
          </>
        )}
      </div>
    </footer>
  );
}

/** What goes on takes the place of how to dictate, which can't be done meanwhile. */
function Doing({ describe, isDictating }: Pick<FootProps, "describe" | "isDictating">) {
  const { drafting, working, dictation } = describe;
  if (drafting) return <Drafting drafting={drafting} />;
  return working === null ? (
    <p className={classes("describe-doing caption", isDictating && "asked")} title={dictation}>
      <Icon name="keyboard" size={16} />
      <span>{dictation}</span>
    </p>
  ) : (
    <p className="describe-doing" role="status">
      <Spinner mini title="Working" />
      <span>{working}</span>
    </p>
  );
}

function ChangeRow({ words, onType, box, isBusy, canDraft, onDraft, onDictate }: FootProps) {
  return (
    <div className="describe-change">
      <WordBox
        boxRef={box}
        class="describe-change-box"
        label="Say or type what to change"
        placeholder="Say or type what to change: “make the uppers 42 tall”, “no assembly fee”, “add a pantry”"
        words={words}
        onType={onType}
        locked={isBusy}
      />
      <Button title="Change the draft with what you typed · Ctrl+Enter" locked={!canDraft} onClick={onDraft}>
        Change draft
      </Button>
      <Dictate locked={isBusy} onClick={onDictate} />
    </div>
  );
}

function Dictate(button: { readonly locked: boolean; readonly onClick: () => void }) {
  return (
    <Button kind="plain" title="Focus the box, then press Win+H to dictate" {...button}>
      Dictate…
    </Button>
  );
}

function Apply({ draft: { applyTitle, applyDisabled } }: { readonly draft: DraftProposalState }) {
  return (
    <Button kind="primary" class="describe-apply" locked={applyDisabled} onClick={() => send("applyDraft")}>
      {applyTitle}
    </Button>
  );
}
