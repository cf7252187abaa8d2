import type { ListFrame } from "../../core/shop/listFrame";
import type { ListSheet } from "./listSheet";

export function listFrame(
  { isReading, notice }: Pick<ListSheet<object>, "isReading" | "notice">,
  message: string | null,
): ListFrame {
  return { message, showSettings: message !== null, loading: isReading, notice };
}
