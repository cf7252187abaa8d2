import { hostname } from "node:os";
import { deviceName } from "../../core/refunds/record/refundTender";

/** Name of this computer, as other computers show it. "Windows PC" if it is unknown. */
export function computerName(read = hostname): string {
  try {
    return deviceName(read()) || "Windows PC";
  } catch {
    return "Windows PC";
  }
}
