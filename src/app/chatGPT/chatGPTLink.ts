import type { PlandrelPaymentModel } from "../plandrel/plandrelPaymentModel";
import type { ChatGPTPanel } from "./chatGPTPanel";
import { CommandDesk, type LastCommand } from "./commandDesk";
import { LinkSession } from "./linkSession";

export const SIGN_IN_FIRST = "Sign in to the Plandrel first (Settings → Plandrel): ChatGPT reaches Tessan through it.";
const SIGNED_OUT = "ChatGPT control ended: Tessan signed out of the Plandrel.";
const OTHER_SIGN_IN =
  "ChatGPT control ended: Tessan signed in to the Plandrel again, perhaps as someone else. Turn it on again to use that sign-in.";

export interface ChatGPTStatus {
  /** "connecting" until the service responds, and whenever it stops responding. */
  readonly state: "off" | "connecting" | "on";
  /**
   * E-mail address of the account that ChatGPT control uses. Null if the user is signed out, empty while the account is
   * loading.
   */
  readonly email: string | null;
  readonly problem: string | null;
  /** Latest command that changed the panel or the quote. Null while ChatGPT control is off. */
  readonly last: LastCommand | null;
}

/** Switch that lets ChatGPT control the panel through the company's service. Always off when the app starts. */
export class ChatGPTLink {
  private session: LinkSession | null = null;
  private signIn: PlandrelPaymentModel["client"] = null;
  private problem: string | null = null;
  private readonly desk: CommandDesk;
  private readonly endings = new Set<Promise<void>>();

  constructor(
    private readonly payments: Pick<PlandrelPaymentModel, "client" | "account">,
    panel: Pick<ChatGPTPanel, "shown" | "run">,
    private readonly notify: () => void,
  ) {
    this.desk = new CommandDesk(panel);
  }

  get isOn(): boolean {
    return this.session !== null;
  }

  get status(): ChatGPTStatus {
    const { session, payments } = this;
    const { isLinked = false, problem = this.problem } = session ?? {};
    return {
      state: session ? (isLinked ? "on" : "connecting") : "off",
      email: payments.client && (payments.account.latest?.email ?? ""),
      problem,
      last: session && this.desk.last,
    };
  }

  /**
   * Pending requests that end ChatGPT's control of the app. The app waits for them before it quits. Null if there are
   * none.
   */
  get settled(): Promise<unknown> | null {
    return this.endings.size > 0 ? Promise.all(this.endings) : null;
  }

  start(): void {
    if (this.session) return;
    const { client } = this.payments;
    this.problem = client ? null : SIGN_IN_FIRST;
    if (client) {
      const signIn = { client, isInUse: () => this.payments.client === client };
      const events = {
        changed: this.notify,
        ended: (reason: string) => {
          if (session === this.session) this.stop(reason);
        },
      };
      const session = new LinkSession(signIn, this.desk, events, this.settled);
      this.signIn = client;
      this.desk.last = null;
      this.session = session;
    }
    this.notify();
  }

  /** `problem` tells the user why ChatGPT control ended. Null if the user turned it off. */
  stop(problem: string | null = null): void {
    const { session } = this;
    if (!session) return;
    this.session = null;
    this.problem = problem;
    const ending = session.end().finally(() => this.endings.delete(ending));
    this.endings.add(ending);
    this.notify();
  }

  /**
   * Ends ChatGPT control if the sign-in has changed. Otherwise sends the panel's new state to the service. Called after
   * each change of the app.
   */
  follow(): void {
    const { client } = this.payments;
    if (this.session && client !== this.signIn) this.stop(client ? OTHER_SIGN_IN : SIGNED_OUT);
    this.session?.panelChanged();
  }
}
