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

/** Sets the chosen campaign. Null means that the user has chosen "None". */
export function withCampaign(form: Form, campaign: CRMCampaign | null): Form {
  const [campaignID, campaignName] = [campaign?.id ?? null, campaign?.name ?? null];
  return { ...form, campaignID, campaignName, campaignChosen: true };
}

/** Updates the chosen pipeline after a sync with the CRM. Selects the first pipeline if none was chosen. */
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

/**
 * Updates the chosen campaign's name after a sync with the CRM. Selects the walk-in campaign if the user hasn't chosen
 * yet.
 */
export function followCampaigns(form: Form, campaigns: readonly CRMCampaign[]): Form {
  const renamed = withID(campaigns, form.campaignID);
  if (renamed) return { ...form, campaignName: renamed.name };
  const walkIn = form.campaignChosen ? null : CRMCampaigns.defaultCampaign(campaigns);
  return walkIn ? withCampaign(form, walkIn) : form;
}
