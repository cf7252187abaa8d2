import { NO_ZOHO } from "../../core/plandrel/sentences";
import { describe, TessanError } from "../../core/values/errors";
import { makeOrganization, type Organization } from "../../core/zoho/organization";
import { SERVICE_HOST } from "../../core/zoho/reconnect";
import type { ZohoRegion } from "../../core/zoho/region";
import { ZohoClient, type ZohoPacing, type ZohoRead } from "../../core/zoho/zohoClient";
import type { Preferences } from "../storage/preferences";
import type { PreferencesModel } from "../storage/preferencesModel";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

const DEMO = makeOrganization("demo", "Quorvel · Demo", "USD");

export const ZOHO_SIGN_IN_AGAIN =
  "Sign in to Quorvel again (Settings → Sign in again) so Tessan can reach Zoho through the Plandrel. Tessan no longer signs in to Zoho itself, and the Zoho connection an earlier version kept on this computer has been removed.";
export const BOOKS_NOT_CONNECTED = `Connect Zoho Books (and Zoho CRM, for new customers) in the Plandrel at ${SERVICE_HOST} and choose your company's Books organization, then click Refresh in Settings → Plandrel.`;

export const CHECKING = "Checking your Plandrel sign-in…";
const NOT_REMOVED = "Some of what was saved could not be removed from this computer.";

/** What a feature needs to read the organization's records. */
export interface ZohoAccess {
  readonly client: ZohoClient;
  readonly organizationID: string;
  readonly region: ZohoRegion;
}

/** What the features do when the app begins to work with other records. */
export interface OrganizationWork {
  /** Nobody looks at the app before all steps are taken: half way, one would ask Zoho for what has just been left. */
  together(steps: () => void): void;
  /** Drops all that is held or under way. Nothing of it may land afterwards. */
  reset(): void;
  /** The sign-in or the organization is another one, or none. */
  configure(): void;
  useDemo(): void;
  loadSaved(): void;
  /** Reads from Zoho what isn't there, once it is known that it isn't saved either. */
  syncIfMissing(): void;
  /** Each removes something that was read from Zoho and saved, or throws. */
  readonly clears: readonly (() => void)[];
  /** What no sync would bring back goes only when somebody signs out. */
  signOutClears(): readonly (() => void)[];
}

/** Whose records the app works with: it follows the sign-in and the organization that the account names. */
export class ConnectionModel {
  /** Fictional records stand in for the company's. */
  isDemo = false;
  /** Why something of Zoho is still on this computer after a sign-out. */
  problem: string | null = null;
  /** Called with whatever any feature reads of these records in Zoho. */
  onRead: (read: ZohoRead) => void = () => {};
  /** The sign-in that is followed. */
  signIn: number | null = null;
  private client: ZohoClient | null = null;
  /** What the last sign-out couldn't remove. */
  private uncleared: OrganizationWork["clears"] = [];

  constructor(
    private readonly payments: PlandrelPaymentModel,
    private readonly preferences: PreferencesModel,
    private readonly work: OrganizationWork,
    private readonly pacing: ZohoPacing,
  ) {
    preferences.onRead = before => this.preferencesRead(before);
  }

  /** The sign-in reaches Zoho, also while the demo is on. */
  get isConnected(): boolean {
    return this.client !== null;
  }

  /** Whose sign-in it is. Null until their account has been read once. */
  get person(): string | null {
    return this.preferences.current.person;
  }

  get organization(): Organization | null {
    return this.isDemo ? DEMO : this.preferences.current.organization;
  }

  /** The currency of the catalog's prices, empty without an organization. */
  get currency(): string {
    return this.organization?.currencyCode ?? "";
  }

  get pricePrecision(): number {
    return this.organization?.pricePrecision ?? 2;
  }

  /** Null in the demo, and while there is no organization that can be reached. */
  get zoho(): ZohoAccess | null {
    const { client } = this;
    const { organization, region } = this.preferences.current;
    return client && organization && !this.isDemo ? { client, organizationID: organization.id, region } : null;
  }

  /** Done when the app's changes to the record have been saved. Null while it saves none. */
  savesOf(recordID: string | null): Promise<unknown> | null {
    return (recordID !== null && this.zoho && this.pacing.savesOf?.(recordID)) || null;
  }

  /** What a text about the record may lack until then. */
  unsavedIn(recordID: string | null, label: string) {
    const settled = this.savesOf(recordID);
    return settled && { label: `${label} from before your save`, settled };
  }

  get canSearch(): boolean {
    return this.isDemo || this.zoho !== null;
  }

  /** The account names none. */
  get lacksOrganization(): boolean {
    return this.isConnected && this.payments.account.isCurrent && !this.organization;
  }

  /** Why there is nothing to search, unless nobody has signed in yet. It can come in the middle of the work. */
  get obstacle(): string | null {
    const { needsZohoSignIn, settingsMessage } = this.payments;
    if (needsZohoSignIn) return NO_ZOHO;
    return this.lacksOrganization ? BOOKS_NOT_CONNECTED : settingsMessage;
  }

  /** For whoever needs `zoho` while there is none. */
  get whyNoZoho(): string {
    return this.obstacle ?? (this.isConnected ? CHECKING : "Sign in to Quorvel in Settings → Plandrel first.");
  }

  get canLeaveDemo(): boolean {
    return this.isDemo && this.isConnected;
  }

  /** At the start, and whenever the sign-in is another one, or none, or has lost or gained Zoho. */
  followPlandrelSignIn(): void {
    const { hasZoho, signInVersion } = this.payments;
    const isFirst = this.signIn === null;
    const isReplaced = !isFirst && signInVersion !== this.signIn;
    this.signIn = signInVersion;
    this.work.together(() => {
      if (hasZoho && (isReplaced || !this.client)) this.connect(isReplaced);
      else if (!hasZoho && (isFirst || this.client)) this.begin(null);
      if (isReplaced) this.setPerson(null); // Not before their work has been put aside under their name.
    });
  }

  /** Whenever the account has been read. */
  applyPlandrelAccount(): void {
    const { latest, isCurrent } = this.payments.account;
    if (!this.client || !latest || !isCurrent) return;
    const { booksOrganizationID: id, booksOrganizationName: name } = latest;
    this.setPerson(latest.email || null);
    const { organization, replacedOrganization } = this.preferences.current;
    const known = organization ?? replacedOrganization;
    this.work.together(() => {
      if (!id) this.leaveOrganization();
      else if (known?.id === id) this.keepOrganization({ ...known, name: name || known.name });
      else this.selectOrganization(makeOrganization(id, name || id, "USD"));
    });
  }

  /** Fictional records for whoever wants to look around. The sign-in and all that is saved stay. */
  useDemo(): void {
    this.work.together(() => {
      this.work.reset();
      this.isDemo = true;
      this.work.useDemo();
    });
  }

  returnToConnectedCatalog(): void {
    if (!this.canLeaveDemo) return;
    this.work.together(() => {
      this.begin(this.client);
      this.work.loadSaved();
      this.work.syncIfMissing();
    });
  }

  /** For every now and then, and for the end: what another program had at a sign-out may be free by now. */
  tryAgain(): void {
    if (this.uncleared.length === 0) return;
    const before = this.problem;
    this.clearForSignOut(this.uncleared);
    if (this.problem !== before) this.work.together(() => {});
  }

  /** Signs out, and removes what was saved of Zoho. */
  disconnect(): void {
    this.work.together(() => {
      this.payments.disconnect();
      if (this.payments.isConnected) return; // It says why.
      this.preferences.change({ organization: null, replacedOrganization: null });
      this.begin(null);
      this.clearForSignOut([...this.work.clears, ...this.work.signOutClears()]);
    });
  }

  private connect(isReplaced: boolean): void {
    const { organization, replacedOrganization } = this.preferences.current;
    // Another person may work for another company. Until their account says, no saved record is shown.
    if (isReplaced) {
      this.preferences.change({ organization: null, replacedOrganization: organization ?? replacedOrganization });
    }
    this.problem = null;
    this.uncleared = []; // From now on the same files are this person's.
    const client: ZohoClient = new ZohoClient(this.payments.zohoGatewayForCurrentSignIn(), {
      ...this.pacing,
      onRead: read => {
        const { zoho } = this;
        if (zoho?.client === client && zoho.organizationID === read.organizationID) this.onRead(read);
      },
    });
    this.begin(client);
    this.work.loadSaved();
    this.applyPlandrelAccount();
  }

  private setPerson(person: string | null): void {
    if (person !== this.person) this.preferences.change({ person });
  }

  private leaveOrganization(): void {
    const { organization, replacedOrganization } = this.preferences.current;
    if (organization || replacedOrganization)
      this.preferences.change({ organization: null, replacedOrganization: null });
    if (organization) this.begin(this.client);
  }

  private keepOrganization(organization: Organization): void {
    const before = this.preferences.current.organization;
    if (before?.name !== organization.name) this.preferences.change({ organization, replacedOrganization: null });
    if (!before && !this.isDemo) {
      this.work.configure();
      this.work.loadSaved();
    }
    this.work.syncIfMissing();
  }

  private selectOrganization(organization: Organization): void {
    const isMove = this.preferences.current.organization !== null;
    this.preferences.change({ organization, replacedOrganization: null });
    this.begin(this.client);
    // Whose records are saved isn't known while the preferences are held.
    if (!this.preferences.isHeld) clearAll(this.work.clears); // What can't be removed names its organization, and is never taken for this one's.
    this.work.syncIfMissing();
    if (isMove) this.payments.onStatus(`You work in ${organization.name} now`); // What was open belonged to the other.
  }

  /** At last: another program had them when the app was started. */
  private preferencesRead(before: Preferences): void {
    if (this.isDemo || before.organization?.id === this.preferences.current.organization?.id) return;
    this.work.together(() => {
      this.begin(this.client);
      this.work.loadSaved();
      this.work.syncIfMissing();
    });
  }

  /** All work begins anew, with the organization in the preferences. */
  private begin(client: ZohoClient | null): void {
    this.work.reset();
    this.client = client;
    this.isDemo = false;
    this.work.configure();
  }

  private clearForSignOut(clears: OrganizationWork["clears"]): void {
    const failures = clearAll(clears);
    this.uncleared = failures.map(({ clear }) => clear);
    this.problem = failures[0]?.problem ?? null;
  }
}

/** Tries each, whatever came of the others. Gives those that failed. */
function clearAll(clears: OrganizationWork["clears"]) {
  return clears.flatMap(clear => {
    try {
      clear();
      return [];
    } catch (error) {
      return { clear, problem: error instanceof TessanError ? error.message : `${NOT_REMOVED} ${describe(error)}` };
    }
  });
}
