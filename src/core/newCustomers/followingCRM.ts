import { theOnly, withID } from "../values/lists";
import { trim } from "../values/text";
import { type CRMCampaign, CRMCampaigns } from "./crmCampaigns";
import type { CRMPipeline } from "./crmPipelines";
import type { NewCustomerQuoteForm } from "./newCustomerForm";

type Form = NewCustomerQuoteForm;

export function withPipeline(form: Form, pipeline: CRMPipeline | null): Form {
  return {
    ...form,
    pipeline: pipeline?.actualValue ?? "",
    pipelineID: pipeline?.id ?? null,
    pipelineLayoutID: pipeline?.layoutID ?? null,
  };
}

/** Null is the choice of none. */
export function withCampaign(form: Form, campaign: CRMCampaign | null): Form {
  const [campaignID, campaignName] = [campaign?.id ?? null, campaign?.name ?? null];
  return { ...form, campaignID, campaignName, campaignChosen: true };
}

/** The form's pipeline as the CRM has it now, or the first one where none was chosen. One that has gone loses its ID. */
export function followPipelines(form: Form, pipelines: readonly CRMPipeline[]): Form {
  const { pipeline, pipelineID, pipelineLayoutID } = form;
  if (pipelineID !== null) {
    const found = withID(pipelines, pipelineID);
    return found ? withPipeline(form, found) : { ...form, pipelineID: null };
  }
  const name = trim(pipeline);
  const isOpen = name === "" && pipelineLayoutID === null;
  const found = isOpen ? pipelines[0] : theOnly(pipelines.filter(({ actualValue }) => actualValue === name));
  return found ? withPipeline(form, found) : form;
}

/** A campaign that has gone stays until somebody chooses another. Where none was chosen, the one Walk-in is. */
export function followCampaigns(form: Form, campaigns: readonly CRMCampaign[]): Form {
  const renamed = withID(campaigns, form.campaignID);
  if (renamed) return { ...form, campaignName: renamed.name };
  const walkIn = form.campaignChosen ? null : CRMCampaigns.defaultCampaign(campaigns);
  return walkIn ? withCampaign(form, walkIn) : form;
}
