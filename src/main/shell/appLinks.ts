import type { AppModel } from "../../app/appModel";
import { PlandrelAPI } from "../../core/plandrel/plandrelAPI";

/** Windows hands a link of this scheme to the app as an argument of its start. */
export const LINK_SCHEME = PlandrelAPI.callbackScheme;

/** Follows the link among a start's arguments. Gives whether there was one. */
export function followLink(args: readonly string[], app: AppModel): boolean {
  const link = args.find(arg => arg.startsWith(`${LINK_SCHEME}://`));
  if (link === undefined) return false;
  if (!app.options.isPreview) app.deliverSignInCallback(link);
  return true;
}
