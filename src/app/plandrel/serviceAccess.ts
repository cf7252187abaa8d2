import { AI_NAME, type Assistant, askAssistant } from "../../core/plandrel/assistant";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { NO_SALES_ORDERS, NO_SHOPIFY_ORDERS } from "../../core/plandrel/sentences";
import { CHECKING, type ConnectionModel, type ZohoAccess } from "./connectionModel";
import type { PlandrelPaymentModel } from "./plandrelPaymentModel";

/** With what a feature asks the service about the organization's records. */
export interface PlandrelAccess {
  readonly client: PlandrelClient;
  readonly zoho: ZohoAccess;
}

/**
 * Whether the features that need the company's service can be used now: each message says why not, or is null. Nothing is
 * held here, so that it is never out of date. Once the sign-in or the organization has changed, `OrganizationWork.reset`
 * cancels all that was begun with an access.
 */
export class ServiceAccess {
  constructor(
    private readonly payments: PlandrelPaymentModel,
    readonly connection: ConnectionModel,
  ) {}

  /** A quote's payment links: to make one, and whatever is done with one. */
  get setupMessage(): string | null {
    const { packageMessage } = this;
    if (packageMessage !== null) return packageMessage;
    const { account } = this.payments;
    if (account.latest?.configured === false) {
      return "The Plandrel isn't set up for Square payments yet. Ask your administrator to add its Square settings.";
    }
    return account.isCurrent ? null : this.accountMessage;
  }

  /** A quote's payment taken in person, and past sales. The demo has its own. */
  get checkoutMessage(): string | null {
    if (this.connection.isDemo) return null;
    return this.access ? this.setupMessage : this.noAccess("take payments and see past sales");
  }

  /** The checks of paid quotes. */
  get salesOrdersMessage(): string | null {
    if (this.connection.isDemo) return "Sales orders are not available with demo data.";
    return this.access ? this.pickupsMessage : this.noAccess("make sales orders");
  }

  /** What customers fetch at the store. The demo has its own. */
  get pickupsMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see pickups");
    if (!this.access.client.session.current.salesOrders) return NO_SALES_ORDERS;
    return this.payments.account.latest ? null : this.accountMessage;
  }

  /** The orders of the web shop. The demo has its own. */
  get shopifyOrdersMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see Shopify orders");
    if (!this.access.client.session.current.payments) return NO_SHOPIFY_ORDERS;
    return this.payments.account.isCurrent ? null : this.accountMessage;
  }

  /** Sales that were rung up on Square Register. The demo has its own. */
  get squareSalesMessage(): string | null {
    if (this.connection.isDemo) return null;
    if (!this.access) return this.noAccess("see Square sales");
    const { latest } = this.payments.account;
    if (!latest) return this.accountMessage;
    if (latest.configured) return null;
    return "The Plandrel isn't set up for Square yet. Ask your administrator to add its Square settings.";
  }

  /** The same, and why they can't be read or claimed at this moment. */
  get squareAccessMessage(): string | null {
    const { connection, payments, squareSalesMessage } = this;
    if (squareSalesMessage !== null || connection.isDemo || payments.account.isCurrent) return squareSalesMessage;
    return this.accountMessage;
  }

  /** Several quotes in one package, which can be put together without Square. */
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

  /** The service's AI. Null in the demo, and where the sign-in doesn't include it. */
  get assistant(): Assistant | null {
    const { client, account } = this.payments;
    if (this.connection.isDemo || !client?.session.current.assistant) return null;
    const name = (account.isCurrent && account.latest?.assistant) || AI_NAME;
    return { name, ask: (request, signal, onText) => askAssistant(client, request, signal, onText) };
  }

  /** Null in the demo, and while there is no organization that can be reached. */
  get access(): PlandrelAccess | null {
    const { client } = this.payments;
    const { zoho } = this.connection;
    return client && zoho && { client, zoho };
  }

  /**
   * Names the sign-in, the organization and the check of the account under which something is read now: what was read under
   * another name is out of date. Null while `message` says why nothing can be read.
   */
  readUnder(message: string | null): string | null {
    const { generation, account } = this.payments;
    return message === null ? `${generation}:${account.checks}` : null;
  }

  /** The same for what stays as it is while the account is checked again. */
  workUnder(message: string | null): string | null {
    return message === null ? String(this.payments.generation) : null;
  }

  /** Names what belongs to a record for as long as the sign-in lasts, also while the person works elsewhere. */
  scopeOf(recordID: string): string | null {
    const { access, payments } = this;
    return access && [payments.signInVersion, access.zoho.organizationID, recordID].join(":");
  }

  /** A sheet stays open when the sign-in ends, and says what to do. `wish` is what that is needed for. */
  private noAccess(wish: string): string {
    const { connection, payments } = this;
    if (!payments.isConnected) return `Sign in to the Plandrel in Settings → Plandrel to ${wish}.`;
    return connection.lacksOrganization ? "Connect Zoho and choose an organization first." : connection.whyNoZoho;
  }

  private get accountMessage(): string {
    const { account, settingsMessage } = this.payments;
    return account.isLoading ? CHECKING : (settingsMessage ?? CHECKING);
  }
}
