import { MAKER } from "../maker";

/** Address of the company's service, as shown to the user. */
export const SERVICE_HOST = MAKER.service.replace("https://", "");

export const RECONNECT_BOOKS = reconnect("Zoho Books");
export const RECONNECT_CRM = reconnect("Zoho CRM");

function reconnect(title: string): string {
  return `Reconnect ${title} in the Plandrel (${SERVICE_HOST}, Account › ${title})`;
}
