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
  /** Revision number that the account gave to the uploaded appearance. Null until a response confirms the upload. */
  readonly revision: number | null;
}

/** Reads and writes the appearance that is stored in the user's account. A new request cancels the previous one. */
export class AccountLook {
  /** Appearance stored in the account, as last read. Null if nothing is stored or nothing was read yet. */
  copy: AccountAppearance | null = null;
  /** True once a stored appearance was found in the account, even if it has been deleted since. */
  hasSeenCopy = false;
  /** Why the last request failed. Null if it succeeded. */
  problem: string | null = null;
  private sent: SentLook | null = null;
  private readonly exchange = new SingleTask();

  constructor(
    private readonly payments: PlandrelPaymentModel,
    private readonly notify: () => void,
  ) {}

  /** Why the account's appearance can't be read or saved now. Null if it can. */
  get blocker(): string | null {
    const { isPreview, isDemo, client, account, settingsMessage } = this.payments;
    if (isPreview) return "PR previews don't sync appearance.";
    if (isDemo) return "Appearance doesn't sync while Tessan shows demo data.";
    if (!client) return "Sign in to the Plandrel in Settings → Plandrel to sync appearance.";
    if (this.email) return null;
    return account.isLoading ? CHECKING : (settingsMessage ?? CHECKING);
  }

  /** E-mail address of the account, in lower case. Empty until the service has reported it. */
  get email(): string {
    return this.payments.account.latest?.email.toLowerCase() ?? "";
  }

  get isUnderWay(): boolean {
    return this.exchange.isUnderWay;
  }

  /** True if the account still has the appearance that this device uploaded last. */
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

  /** Discards what was read from the account, and cancels a pending request. */
  forget(): void {
    this.exchange.cancel();
    this.copy = null;
    this.hasSeenCopy = false;
    this.problem = null;
    this.sent = null;
  }

  /**
   * Stores the account's appearance. If this device uploaded it, keeps the uploaded values, because the service may
   * reformat them.
   */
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
