import type { AccountAppearance, AppearanceDocument } from "../../core/appearance/appearanceDocument";
import {
  type AppearanceAnswer,
  readAppearance,
  removeAppearance,
  saveAppearance,
} from "../../core/appearance/appearanceRoutes";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import { SingleTask } from "../http/singleTask";
import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";

const CHECKING = "Checking your Plandrel sign-in…";

interface SentLook {
  readonly document: AppearanceDocument;
  /** Of the copy that it became. Null without an answer. */
  readonly revision: number | null;
}

/** The copy of the look that an account keeps, and the way there. An exchange takes the place of the one before. */
export class AccountLook {
  /** As it was last read. Null when there was none, or nothing was read yet. */
  copy: AccountAppearance | null = null;
  /** A copy was read, whether it is still there or not. */
  hasSeenCopy = false;
  /** Why the last exchange failed. */
  problem: string | null = null;
  private sent: SentLook | null = null;
  private readonly exchange = new SingleTask();

  constructor(
    private readonly payments: PlandrelPaymentModel,
    private readonly notify: () => void,
  ) {}

  /** Why it can't be reached now. */
  get blocker(): string | null {
    const { isPreview, isDemo, client, account, settingsMessage } = this.payments;
    if (isPreview) return "PR previews don't sync appearance.";
    if (isDemo) return "Appearance doesn't sync while Tessan shows demo data.";
    if (!client) return "Sign in to the Plandrel in Settings → Plandrel to sync appearance.";
    if (this.email) return null;
    return account.isLoading ? CHECKING : (settingsMessage ?? CHECKING);
  }

  /** Names the account, in lower case. Empty until the service has said whose it is. */
  get email(): string {
    return this.payments.account.latest?.email.toLowerCase() ?? "";
  }

  get isUnderWay(): boolean {
    return this.exchange.isUnderWay;
  }

  /** The copy is what this device sent last. */
  get isOwn(): boolean {
    return this.sent !== null && this.sent.revision === this.copy?.revision;
  }

  read(land: () => void): void {
    this.run(
      (client, signal) => readAppearance(client, this.copy, signal),
      copy => {
        this.keep(copy);
        land();
      },
    );
  }

  save(
    document: AppearanceDocument,
    baseRevision: number,
    land: (answer: AppearanceAnswer<AccountAppearance>) => void,
  ): void {
    this.sent = { document, revision: null };
    this.run(
      (client, signal) => saveAppearance(client, document, baseRevision, signal),
      answer => {
        if (answer.kind === "done") this.sent = { document, revision: answer.copy.revision };
        if (answer.kind !== "refused") this.keep(answer.copy);
        land(answer);
      },
    );
  }

  remove(baseRevision: number, land: (answer: AppearanceAnswer<null>) => void): void {
    this.run(
      (client, signal) => removeAppearance(client, baseRevision, signal),
      answer => {
        if (answer.kind !== "refused") this.keep(answer.copy);
        land(answer);
      },
    );
  }

  /** Another account comes next, or none. */
  forget(): void {
    this.exchange.cancel();
    this.copy = null;
    this.hasSeenCopy = false;
    this.problem = null;
    this.sent = null;
  }

  /** What was sent from here counts as it was sent: the service may write it otherwise, and its answer may be lost. */
  private keep(copy: AccountAppearance | null): void {
    const { sent } = this;
    const isSent = (each: AccountAppearance) =>
      sent?.revision === each.revision || (sent?.revision === null && deepEqual(sent.document, each.document));
    const own = copy && sent && isSent(copy) ? { document: sent.document, revision: copy.revision } : null;
    this.sent = own;
    this.copy = copy && { ...copy, ...own };
    this.hasSeenCopy ||= copy !== null;
  }

  private run<Answer>(
    work: (client: PlandrelClient, signal: AbortSignal) => Promise<Answer>,
    land: (answer: Answer) => void,
  ): void {
    const { client } = this.payments;
    if (!client || this.blocker !== null) return;
    this.exchange.start(signal => work(client, signal), {
      done: answer => {
        this.problem = null;
        land(answer);
        this.notify();
      },
      failed: error => {
        this.problem = describe(error);
        this.notify();
      },
    });
    this.notify();
  }
}
