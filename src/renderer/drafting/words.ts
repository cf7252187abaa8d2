import { useState } from "react";
import type { DescribePaneState } from "../../core/drafting/describeView";
import { send } from "../panel/send";

/** What is typed to describe a quote. A box is emptied only once its words have become part of a draft, or of the quote. */
export interface Words {
  /** In the box that the sheet shows. */
  readonly text: string;
  readonly type: (text: string) => void;
  readonly draft: () => void;
  readonly answer: (option: string, question: string) => void;
}

interface Typed {
  /** The job. It stays until its draft is applied. */
  readonly description: string;
  /** What to change in the draft. It stays until the draft has changed. */
  readonly change: string;
  /** The last turn was begun with these words, not with the answer to a question. */
  readonly isSent: boolean;
  readonly turns: number;
  readonly appliedID: number;
}

const NOTHING: Typed = { description: "", change: "", isSent: false, turns: 0, appliedID: 0 };

/** Lives outside the sheet, so that the words outlast it. Null while that is closed. */
export function useWords(describe: DescribePaneState | null): Words {
  const [typed, setTyped] = useState(NOTHING);
  if (describe) {
    const left = afterTurn(typed, describe);
    if (left !== typed) setTyped(left);
  }
  const box = describe?.proposal ? "change" : "description";
  return {
    text: typed[box],
    type: text => setTyped(now => ({ ...now, [box]: text })),
    draft() {
      setTyped(now => ({ ...now, isSent: true }));
      send("draftQuote", typed[box]);
    },
    answer(option, question) {
      setTyped(now => ({ ...now, isSent: false }));
      send("answerDraftQuestion", option, question);
    },
  };
}

function afterTurn(typed: Typed, { turns, applied }: DescribePaneState): Typed {
  const appliedID = applied?.id || typed.appliedID;
  if (turns === typed.turns && appliedID === typed.appliedID) return typed;
  return {
    ...{ turns, appliedID, isSent: false },
    description: appliedID === typed.appliedID ? typed.description : "",
    change: turns > typed.turns && typed.isSent ? "" : typed.change,
  };
}
