import type { DescribePaneState } from "../../core/drafting/describeView";
import type { AppModel } from "../appModel";

export function describePaneState(_app: AppModel): DescribePaneState | null {
  return null;
}
