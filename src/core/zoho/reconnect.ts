import { MAKER } from "../maker";

/** The company's service as people know it. */
export const SERVICE_HOST = MAKER.service.replace("https://", "");

export const RECONNECT_BOOKS = `Reconnect Zoho Books in the Plandrel (${SERVICE_HOST}, Account › Zoho Books)`;
