import { SearchMode } from "../panel/searchMode";
import { PlandrelAPI } from "../plandrel/plandrelAPI";
import { TessanError } from "../values/errors";
import { splitWhitespace } from "../values/text";
import { hasHiddenCharacters, hasMoreBytesThan, linkParts } from "./linkParts";

/** Link from another program that starts a search in the app: "com.quorvel.tessan://open?mode=items&q=B30". */
export interface TessanSearchLink {
  readonly mode: SearchMode;
  readonly query: string;
}

export const TessanSearchLink = {
  scheme: PlandrelAPI.callbackScheme,
  host: "open",
  /** In UTF-8 bytes. Large enough for the longest search text with every character escaped. */
  maximumURLLength: 2048,
  /** In UTF-16 units, after extra spaces were removed. */
  maximumQueryLength: 200,

  /** True if the link is meant as a search link, even if `parse` rejects it. */
  isSearchLink(url: string): boolean {
    return linkParts(url)?.host === TessanSearchLink.host;
  },

  /** Throws a `TessanError` that tells the user what is wrong with the link. */
  parse(url: string): TessanSearchLink {
    if (hasMoreBytesThan(url, TessanSearchLink.maximumURLLength)) refuse("it is too long");
    const parts = linkParts(url);
    // Windows adds a "/" after the host.
    if (parts?.authority !== TessanSearchLink.host || !/^\/?(\?[^#]*)?$/.test(parts.rest)) {
      refuse("it isn't a Tessan search link");
    }
    const [mode, text] = modeAndText(parts.rest.replace(/^\/?\??/, ""));
    if (!SearchMode.isMode(mode)) refuse("its search mode isn't one of Tessan's");
    return { mode, query: tidied(text) };
  },
};

function modeAndText(query: string): readonly [mode: string, text: string] {
  const pieces = query.split("&");
  const value = (name: string) => pieces.find(piece => piece.startsWith(`${name}=`))?.slice(name.length + 1);
  const [mode, text] = [value("mode"), value("q")];
  if (pieces.length !== 2 || mode === undefined || text === undefined) refuse("it needs mode and q, once each");
  try {
    return [decodeURIComponent(mode), decodeURIComponent(text)];
  } catch {
    refuse("it isn't readable");
  }
}

function tidied(text: string): string {
  const { maximumQueryLength } = TessanSearchLink;
  const query = splitWhitespace(text).join(" ");
  if (query === "") refuse("its search text is empty");
  if (query.length > maximumQueryLength) refuse(`its search text is longer than ${maximumQueryLength} characters`);
  if (hasHiddenCharacters(query)) refuse("its search text has control characters");
  return query;
}

function refuse(reason: string): never {
  throw TessanError.message(`This search link can't be opened: ${reason}.`);
}
