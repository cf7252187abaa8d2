import { PlandrelAPI } from "../plandrel/plandrelAPI";

export interface LinkParts {
  /** Text between "//" and the path, in lower case. May contain a user and a port. */
  readonly authority: string;
  /** Host without user and port. Tells which kind of link it is. */
  readonly host: string;
  /** Path, query and fragment, unchanged. */
  readonly rest: string;
}

/** Null if the link's scheme isn't the app's. */
export function linkParts(url: string): LinkParts | null {
  const [, scheme = "", given = "", rest = ""] = /^([^:]*):\/\/([^/?#]*)(.*)$/s.exec(url) ?? [];
  if (scheme.toLowerCase() !== PlandrelAPI.callbackScheme) return null;
  const authority = given.toLowerCase();
  const [host = ""] = authority.slice(authority.lastIndexOf("@") + 1).split(":", 1);
  return { authority, host, rest };
}

/**
 * Finds control characters and invisible ones, which can make a text read as a different one. Joiners are allowed,
 * because emoji and some scripts need them.
 */
export function hasHiddenCharacters(text: string): boolean {
  return /(?![\u200c\u200d])[\p{Cc}\p{Cf}]/u.test(text);
}

/** Removes invisible characters from a name, because they are easily copied with it. */
export function withoutHiddenMarks(text: string): string {
  return text.replace(/(?![\u200c\u200d])\p{Cf}/gu, "");
}

/** Counts the bytes in UTF-8. A huge link isn't encoded first, to save time. */
export function hasMoreBytesThan(url: string, limit: number): boolean {
  return url.length > limit || new TextEncoder().encode(url).length > limit;
}
