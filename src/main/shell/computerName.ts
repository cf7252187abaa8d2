import { hostname } from "node:os";
import { deviceName } from "../../core/refunds/record/refundTender";

/** As other computers show it. */
export function computerName(read = hostname): string {
  try {
    return deviceName(read()) || "Windows PC";
  } catch {
    return "Windows PC";
  }
}
