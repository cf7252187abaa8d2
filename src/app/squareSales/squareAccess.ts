import type { AppModel } from "../appModel";
import type { PlandrelAccess } from "../plandrel/serviceAccess";

/** Access to the Square sales on the service. Null in the demo, and while the user can't use Square sales. */
export function squareAccess({ serviceAccess }: Pick<AppModel, "serviceAccess">): PlandrelAccess | null {
  return serviceAccess.squareAccessMessage === null ? serviceAccess.access : null;
}
