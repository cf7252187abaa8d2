import { AI_NAME, type Assistant, askAssistant } from "../../core/plandrel/assistant";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { NO_SALES_ORDERS, NO_SHOPIFY_ORDERS } from "../../core/plandrel/sentences";
import { CHECKING, type ConnectionModel, type ZohoAccess } from "./connectionModel";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

/** Objects for sending requests about the organization's records: `client` for the company's service, `zoho` for Zoho. */
export interface PlandrelAccess {
  readonly client: PlandrelClient;
  readonly zoho: ZohoAccess;
}

/** Tells which features can use the company's service now. Each message says why a feature can't, or is null if it can. */
export class ServiceAccess {
  constructor(
    private readonly payments: PlandrelPaymentModel,
    readonly connection: ConnectionModel,
  ) {}

  /** Why payment links can't be created or changed. Null if they can. */
  get setupMessage(): string | null {
    const { packageMessage } = this;
    if (packageMessage !== null) return packageMessage;
    const { account } = this.payments;
    if (account.latest?.configured === false) {
      return "The Plandrel isn't set up for Square payments yet. Ask your administrator to add its Square settings.";
    }
    return account.isCurrent ? null : this.accountMessage;
  }

  /** Why the user can't take payments at the store's register or see past sales. Null if they can. */
  get checkoutMessage(): string | null {
    if (this.connection.isDemo) return null;
    return this.access ? this.setupMessage : this.noAccess("take payments and see past sales");
  }

  /** Why paid quotes can't be checked or turned into sales orders. Null if they can. */
  get salesOrdersMessage(): string | null {
    if (this.connection.isDemo) return "Sales orders are not available with demo data.";
    return this.access ? this.pickupsMessage : this.noAccess("make sales orders");
  }

  /** Why customers' pickups can't be shown. Null if they can, as in the demo. */
  get pickupsMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see pickups");
    if (!this.access.client.session.current.salesOrders) return NO_SALES_ORDERS;
    return this.payments.account.latest ? null : this.accountMessage;
  }

  /** Why orders of the web shop can't be shown. Null if they can, as in the demo. */
  get shopifyOrdersMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see Shopify orders");
    if (!this.access.client.session.current.payments) return NO_SHOPIFY_ORDERS;
    return this.payments.account.isCurrent ? null : this.accountMessage;
  }

  /** Why sales from Square Register can't be shown. Null if they can, as in the demo. */
  get squareSalesMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see Square sales");
    const { latest } = this.payments.account;
    if (!latest) return this.accountMessage;
    if (latest.configured) return null;
    return "The Plandrel isn't set up for Square yet. Ask your administrator to add its Square settings.";
  }

  /**
   * Why Square sales can't be loaded or changed now, for example because the account is being reloaded. Null if they
   * can.
   */
  get squareAccessMessage(): string | null {
    const { connection, payments, squareSalesMessage } = this;
    if (squareSalesMessage !== null || connection.isDemo || payments.account.isCurrent) return squareSalesMessage;
    return this.accountMessage;
  }

  /**
   * Why quotes can't be combined into a package that is paid together. Null if they can. Ignores whether Square is set
   * up.
   */
  get packageMessage(): string | null {
    if (this.connection.isDemo) return "Square payment links are not available with demo data.";
    if (!this.access) return this.noAccess("request payments");
    return this.payments.account.latest ? null : this.accountMessage;
  }

  get designsMessage(): string | null {
    if (this.connection.isDemo) return "Plandrel designs aren't listed with demo data.";
    if (!this.access) return this.noAccess("see the designs behind a quote");
    if (this.access.client.session.current.designs) return null;
    return "Sign in again in Settings → Plandrel to see the designs behind a quote.";
  }

  /** AI of the service. Null in the demo, while signed out, or if the sign-in doesn't include the AI. */
  get assistant(): Assistant | null {
    const { client, account } = this.payments;
    if (this.connection.isDemo || !client?.session.current.assistant) return null;
    const name = (account.isCurrent && account.latest?.assistant) || AI_NAME;
    return { name, ask: (request, signal, onText) => askAssistant(client, request, signal, onText) };
  }

  /** Access to the company's service and to Zoho. Null if either is missing, as in the demo. */
  get access(): PlandrelAccess | null {
    const { client } = this.payments;
    const { zoho } = this.connection;
    return client && zoho && { client, zoho };
  }

  /**
   * Returns a key that changes when a feature has to reload its data. Null if `message` says why the feature is
   * unavailable.
   */
  readUnder(message: string | null): string | null {
    const { generation, account } = this.payments;
    return message === null ? `${generation}:${account.checks}` : null;
  }

  /**
   * Returns a key that changes when the user signs in or switches the organization. Null if `message` says why the
   * feature is unavailable.
   */
  workUnder(message: string | null): string | null {
    return message === null ? String(this.payments.generation) : null;
  }

  /**
   * Key under which data about a record is kept until the user signs out. Switching to another organization doesn't
   * delete the data.
   */
  scopeOf(recordID: string): string | null {
    const { access, payments } = this;
    return access && [payments.signInVersion, access.zoho.organizationID, recordID].join(":");
  }

  /** Explains how to get access. `goal` is what the user wants to do, such as "see pickups". */
  private noAccess(goal: string): string {
    const { connection, payments } = this;
    if (!payments.isConnected) return `Sign in to the Plandrel in Settings → Plandrel to ${goal}.`;
    return connection.lacksOrganization ? "Connect Zoho and choose an organization first." : connection.whyNoZoho;
  }

  private get accountMessage(): string {
    const { account, settingsMessage } = this.payments;
    return account.isLoading ? CHECKING : (settingsMessage ?? CHECKING);
  }
}
