import type { DescribeTurn } from "../../core/drafting/describeView";
import type { DraftAsk } from "../../core/drafting/draft";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";

/** How many turns the AI is reminded of. */
const MOST_EARLIER = 6;

interface Turn extends DescribeTurn {
  /** What became of its draft, for the AI. */
  readonly outcome: string;
}

/** What was said about one quote. */
export class DraftConversation {
  turns: readonly Turn[] = [];
  private arrivals = 0;

  constructor(private readonly app: Pick<AppModel, "quote">) {}

  get isAboutThisQuote(): boolean {
    return this.arrivals === this.app.quote.edits.arrivals;
  }

  get earlier(): DraftAsk["earlier"] {
    return this.turns.slice(-MOST_EARLIER).map(({ said, outcome }) => ({ said, outcome }));
  }

  add(turn: DescribeTurn): void {
    this.turns = [...this.turns, { ...turn, outcome: joinPresent([turn.reply, turn.leftOut], " ") }];
    this.followQuote();
  }

  /** For the AI, about what was said last. */
  note(outcome: string): void {
    const last = this.turns.at(-1);
    if (last) this.turns = [...this.turns.slice(0, -1), { ...last, outcome: `${last.outcome} ${outcome}` }];
  }

  /** It goes on about the quote that there is now. */
  followQuote(): void {
    this.arrivals = this.app.quote.edits.arrivals;
  }

  /** After it was put aside. */
  resume(turns: readonly Turn[], isAboutThisQuote: boolean): void {
    this.turns = turns;
    if (isAboutThisQuote) this.followQuote();
  }

  forget(): void {
    this.turns = [];
  }
}
