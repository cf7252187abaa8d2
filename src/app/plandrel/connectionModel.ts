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

/** Client, organization and region that a feature needs to use records in Zoho. */
export interface ZohoAccess {
  readonly client: ZohoClient;
  readonly organizationID: string;
  readonly region: ZohoRegion;
}

/** Callbacks that switch all features to another sign-in, another organization or the demo. */
export interface OrganizationWork {
  /**
   * Runs `steps` as one change, so that models react only after the last step. Before that, they might request data of
   * the old organization.
   */
  together(steps: () => void): void;
  /** Discards all loaded records. Late responses must not bring them back. */
  reset(): void;
  /** Starts all features with the new sign-in and organization. Either may be missing. */
  configure(): void;
  useDemo(): void;
  loadSaved(): void;
  /**
   * Loads data from Zoho that this computer hasn't saved yet. Also refreshes old copies of the Books lists and of the
   * records shown in the panel.
   */
  syncIfMissing(): void;
  /** Functions that delete saved Zoho data. Each one throws if it fails. */
  readonly clears: readonly (() => void)[];
  /**
   * Functions that delete saved data which can't be loaded from Zoho again. Called at sign-out, but not when only the
   * organization changes.
   */
  signOutClears(): readonly (() => void)[];
}

/** Decides which organization's records the app shows, based on the sign-in and the user's account. */
export class ConnectionModel {
  /** True while the app shows fictional records. */
  isDemo = false;
  /** Error message if saved data couldn't be deleted from this computer at sign-out. Null if all of it was deleted. */
  problem: string | null = null;
  /** Called with the records that features read from Zoho Books and Inventory. */
  onRead: (read: ZohoRead) => void = () => {};
  /** Number that identifies the current sign-in, to notice when the user signs in or out. Null until the app has started. */
  signIn: number | null = null;
  private client: ZohoClient | null = null;
  /** Functions that couldn't delete their data at the last sign-out. `tryAgain` repeats them. */
  private uncleared: OrganizationWork["clears"] = [];

  constructor(
    private readonly payments: PlandrelPaymentModel,
    private readonly preferences: PreferencesModel,
    private readonly work: OrganizationWork,
    private readonly pacing: ZohoPacing,
  ) {
    preferences.onRead = before => this.preferencesRead(before);
  }

  /** True if the sign-in gives access to Zoho, even during the demo. */
  get isConnected(): boolean {
    return this.client !== null;
  }

  /** Email address of the signed-in user. Null until the account has loaded once. */
  get person(): string | null {
    return this.preferences.current.person;
  }

  get organization(): Organization | null {
    return this.isDemo ? DEMO : this.preferences.current.organization;
  }

  /** Currency code of the catalog's prices. Empty without an organization. */
  get currency(): string {
    return this.organization?.currencyCode ?? "";
  }

  get pricePrecision(): number {
    return this.organization?.pricePrecision ?? 2;
  }

  /**
   * Access to the organization's records in Zoho. Null in the demo, if the sign-in doesn't include Zoho, or if no
   * organization is known.
   */
  get zoho(): ZohoAccess | null {
    const { client } = this;
    const { organization, region } = this.preferences.current;
    return client && organization && !this.isDemo ? { client, organizationID: organization.id, region } : null;
  }

  /** Resolves when the app's pending changes to the record are saved. Null if there are none. */
  savesOf(recordID: string | null): Promise<unknown> | null {
    return (recordID !== null && this.zoho && this.pacing.savesOf?.(recordID)) || null;
  }

  /** Warning that copied text lacks changes that are still being saved. Null if no save is pending. */
  unsavedIn(recordID: string | null, label: string) {
    const settled = this.savesOf(recordID);
    return settled && { label: `${label} from before your save`, settled };
  }

  get canSearch(): boolean {
    return this.isDemo || this.zoho !== null;
  }

  /** True if the user's account names no Books organization. */
  get lacksOrganization(): boolean {
    return this.isConnected && this.payments.account.isCurrent && !this.organization;
  }

  /**
   * Error message about the sign-in, the account or the access to Zoho. Null if there is no problem, and before the
   * first sign-in.
   */
  get obstacle(): string | null {
    const { needsZohoSignIn, settingsMessage } = this.payments;
    if (needsZohoSignIn) return NO_ZOHO;
    return this.lacksOrganization ? BOOKS_NOT_CONNECTED : settingsMessage;
  }

  /** Error message for features that need `zoho` while it is null. */
  get whyNoZoho(): string {
    return this.obstacle ?? (this.isConnected ? CHECKING : "Sign in to Quorvel in Settings → Plandrel first.");
  }

  get canLeaveDemo(): boolean {
    return this.isDemo && this.isConnected;
  }

  /**
   * Connects to Zoho if the sign-in gives access to it, and disconnects if it doesn't. Called at the start and when the
   * sign-in changes.
   */
  followPlandrelSignIn(): void {
    const { hasZoho, signInVersion } = this.payments;
    const isFirst = this.signIn === null;
    const isReplaced = !isFirst && signInVersion !== this.signIn;
    this.signIn = signInVersion;
    this.work.together(() => {
      if (hasZoho && (isReplaced || !this.client)) this.connect(isReplaced);
      else if (!hasZoho && (isFirst || this.client)) this.begin(null);
      if (isReplaced) this.setPerson(null); // Last, because unfinished work is stored under the old user's name first.
    });
  }

  /** Switches to the organization that the user's account names. Called when the account has loaded. */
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

  /** Shows fictional records. Keeps the sign-in and all saved data. */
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

  /** Tries again to delete data that couldn't be deleted at sign-out. */
  tryAgain(): void {
    if (this.uncleared.length === 0) return;
    const before = this.problem;
    this.clearForSignOut(this.uncleared);
    if (this.problem !== before) this.work.together(() => {});
  }

  /** Signs out and deletes the saved Zoho data. */
  disconnect(): void {
    this.work.together(() => {
      this.payments.disconnect();
      if (this.payments.isConnected) return; // The sign-out failed, and `payments` shows why.
      this.preferences.change({ organization: null, replacedOrganization: null });
      this.begin(null);
      this.clearForSignOut([...this.work.clears, ...this.work.signOutClears()]);
    });
  }

  private connect(isReplaced: boolean): void {
    const { organization, replacedOrganization } = this.preferences.current;
    // The new user may work for another company. No saved records are shown until the account has loaded.
    if (isReplaced) {
      this.preferences.change({ organization: null, replacedOrganization: organization ?? replacedOrganization });
    }
    this.problem = null;
    this.uncleared = []; // The files belong to the new user from now on.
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
    // While the preferences can't be read, it is unknown whose records are saved.
    if (!this.preferences.isHeld) clearAll(this.work.clears); // A failure is harmless, because each file names its organization.
    this.work.syncIfMissing();
    if (isMove) this.payments.onStatus(`You work in ${organization.name} now`); // Explains why the open records were closed.
  }

  /** Switches to the saved organization. Called when the preferences file is no longer locked by another program. */
  private preferencesRead(before: Preferences): void {
    if (this.isDemo || before.organization?.id === this.preferences.current.organization?.id) return;
    this.work.together(() => {
      this.begin(this.client);
      this.work.loadSaved();
      this.work.syncIfMissing();
    });
  }

  /** Resets all features and starts them with the organization in the preferences. */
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

/**
 * Deletes saved data by calling all functions in `clears`, even if one fails. Returns the failed functions with their
 * error messages.
 */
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
