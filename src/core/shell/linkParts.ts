import { PlandrelAPI } from "../plandrel/plandrelAPI";

export interface LinkParts {
  /** Text between "//" and the path, in lower case. May contain a user name and a port. */
  readonly authority: string;
  /** Host without user name and port. Tells which kind of link it is. */
  readonly host: string;
  /** Path, query and fragment, unchanged. */
  readonly rest: string;
}

/** Splits a link that opens the app. Null if the link has another scheme. */
export function linkParts(url: string): LinkParts | null {
  const [, scheme = "", given = "", rest = ""] = /^([^:]*):\/\/([^/?#]*)(.*)$/s.exec(url) ?? [];
  if (scheme.toLowerCase() !== PlandrelAPI.callbackScheme) return null;
  const authority = given.toLowerCase();
  const [host = ""] = authority.slice(authority.lastIndexOf("@") + 1).split(":", 1);
  return { authority, host, rest };
}

/**
 * True if the text contains control characters or invisible ones. Joiners are allowed, because emoji and some scripts
 * need them.
 */
export function hasHiddenCharacters(text: string): boolean {
  return /(?![\u200c\u200d])[\p{Cc}\p{Cf}]/u.test(text);
}

/** Removes invisible characters from a name, because they are easily copied with it. */
export function withoutHiddenMarks(text: string): string {
  return text.replace(/(?![\u200c\u200d])\p{Cf}/gu, "");
}

/**
 * True if the link has more than `limit` bytes in UTF-8. Checks the length first, because encoding a very long link is
 * slow.
 */
export function hasMoreBytesThan(url: string, limit: number): boolean {
  return url.length > limit || new TextEncoder().encode(url).length > limit;
}
