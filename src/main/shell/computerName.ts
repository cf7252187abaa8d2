import { hostname } from "node:os";
import { deviceName } from "../../core/refunds/record/refundTender";

/** Name under which other computers show this computer. */
export function computerName(read = hostname): string {
  try {
    return deviceName(read()) || "Windows PC";
  } catch {
    return "Windows PC";
  }
}
