import type { AppModel } from "../../app/appModel";
import { TessanSearchLink } from "../../core/shell/searchLink";
import { describe } from "../../core/values/errors";
import type { AppWindows } from "./appWindows";

type Windows = Pick<AppWindows, "showSearch" | "warn" | "isPanelModal">;

/** Windows hands a link of this scheme to the app as an argument of its start. */
export const LINK_SCHEME = TessanSearchLink.scheme;

export function isAppLink(arg: string): boolean {
  return arg.startsWith(`${LINK_SCHEME}://`) || TessanSearchLink.isSearchLink(arg);
}

/** Follows one of the links among a start's arguments. A preview build follows none. */
export function handleArguments(args: readonly string[], app: AppModel, windows: Windows): void {
  if (app.options.isPreview) return;
  const search = args.findLast(TessanSearchLink.isSearchLink);
  const other = args.find(isAppLink);
  if (search) followSearchLink(search, app, windows);
  else if (other) app.deliverSignInCallback(other);
}

function followSearchLink(url: string, app: AppModel, windows: Windows): void {
  let link: TessanSearchLink;
  try {
    link = TessanSearchLink.parse(url);
  } catch (error) {
    windows.warn("Couldn't open the search", describe(error));
    return;
  }
  if (windows.isPanelModal) {
    windows.showSearch();
    windows.warn(
      `Tessan didn't search for “${link.query}”`,
      "Finish or close what's open in Tessan, then open the link again.",
    );
  } else {
    app.search.openSearch(link); // First, so that the search before isn't seen.
    windows.showSearch();
  }
}
