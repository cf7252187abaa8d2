import { checkCancellation } from "../../core/http/http";
import { type CRMCampaign, crmCampaigns } from "../../core/newCustomers/crmCampaigns";
import { type CRMPipeline, crmPipelines } from "../../core/newCustomers/crmPipelines";
import type { NewCustomerQuoteForm } from "../../core/newCustomers/newCustomerForm";
import { withID } from "../../core/values/lists";
import { refreshProblem } from "../../core/zoho/zohoLimits";
import { clock } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { Quotes } from "../quote/quotes";
import { type ListSource, ListSync } from "../zoho/listSync";

/**
 * Pipelines and campaigns of Zoho CRM that the user can choose for a new customer's deal. Loaded only if a quote has a
 * new customer.
 */
export class DealChoices extends ListSync {
  pipelines: readonly CRMPipeline[] = [];
  /** Null if the campaigns haven't been read yet, or couldn't be read. */
  campaigns: readonly CRMCampaign[] | null = null;
  /** Why the campaigns couldn't be read. A campaign that was chosen earlier can still be used. */
  campaignError: string | null = null;

  constructor(
    private readonly quotes: Pick<Quotes, "all" | "current">,
    connection: ConnectionModel,
    notify: () => void,
  ) {
    super(connection, notify);
  }

  override get canSync(): boolean {
    return super.canSync && !this.quotes.current.creation.isCreating;
  }

  /** Why the deal can't be created with the chosen pipeline and campaign. Null if it can. */
  blocker(form: NewCustomerQuoteForm): string | null {
    return this.pipelineBlocker(form) ?? this.campaignBlocker(form);
  }

  /** Message if the pipelines were never read, or if the last sync failed. Null if they are available. */
  get unread(): string | null {
    return this.notice ?? (this.lastSync === null ? "Sync CRM pipelines before creating a deal." : null);
  }

  override reset(): void {
    super.reset();
    this.pipelines = [];
    this.campaigns = null;
    this.campaignError = null;
  }

  /** Does nothing, because pipelines and campaigns aren't saved on this computer. */
  protected async load(): Promise<void> {}

  /** Reads pipelines and campaigns. Throws only if the pipelines can't be read, because campaigns are optional. */
  protected async read(source: ListSource): Promise<void> {
    const { signal } = source;
    const pipelines = await outcome(crmPipelines(source), signal);
    if (!("error" in pipelines)) {
      this.pipelines = pipelines.read;
      this.lastSync = clock.now();
      this.updateForms();
    }
    const campaigns = await outcome(crmCampaigns(source), signal);
    this.campaigns = "error" in campaigns ? null : campaigns.read;
    this.campaignError = "error" in campaigns ? refreshProblem(campaigns.error) : null;
    this.updateForms();
    if ("error" in pipelines) throw pipelines.error;
  }

  private updateForms(): void {
    for (const { newCustomer } of this.quotes.all) newCustomer.form.followDealChoices();
  }

  private pipelineBlocker(form: NewCustomerQuoteForm): string | null {
    const { pipelines, unread } = this;
    if (unread) return unread;
    if (pipelines.length === 0) {
      return form.pipeline
        ? "The saved pipeline is no longer available. Clear the pipeline selection before continuing."
        : null;
    }
    const chosen = withID(pipelines, form.pipelineID);
    const isCurrent = chosen?.actualValue === form.pipeline && chosen?.layoutID === form.pipelineLayoutID;
    return chosen && isCurrent ? null : "Choose an available CRM pipeline for the new deal.";
  }

  private campaignBlocker({ campaignID }: NewCustomerQuoteForm): string | null {
    return campaignID && this.campaigns && !withID(this.campaigns, campaignID)
      ? "The saved campaign source is no longer in Zoho CRM. Choose another, or None."
      : null;
  }
}

async function outcome<Read>(
  reading: Promise<Read>,
  signal: AbortSignal,
): Promise<{ readonly read: Read } | { readonly error: unknown }> {
  try {
    const read = await reading;
    checkCancellation(signal);
    return { read };
  } catch (error) {
    checkCancellation(signal);
    return { error };
  }
}
