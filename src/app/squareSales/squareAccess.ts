import type { AppModel } from "../appModel";
import type { PlandrelAccess } from "../plandrel/serviceAccess";

/** Null in the demo, and while Square sales can't be read or claimed. */
export function squareAccess({ serviceAccess }: Pick<AppModel, "serviceAccess">): PlandrelAccess | null {
  return serviceAccess.squareAccessMessage === null ? serviceAccess.access : null;
}
