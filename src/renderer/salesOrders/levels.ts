import type { CheckLevel } from "../../core/salesOrders/salesOrderCheck";

export function levelClass(level: CheckLevel | "info" | null): string {
  return `level-${level ?? "none"}`;
}
