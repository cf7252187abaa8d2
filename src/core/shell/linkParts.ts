import { PlandrelAPI } from "../plandrel/plandrelAPI";

export interface LinkParts {
  /** In lower case, with any user and port. */
  readonly authority: string;
  /** The same without them. It says what the link is meant as. */
  readonly host: string;
  /** Path, query and fragment, as they came. */
  readonly rest: string;
}

/** Null for a link that isn't of the app's scheme. */
export function linkParts(url: string): LinkParts | null {
  const [, scheme = "", given = "", rest = ""] = /^([^:]*):\/\/([^/?#]*)(.*)$/s.exec(url) ?? [];
  if (scheme.toLowerCase() !== PlandrelAPI.callbackScheme) return null;
  const authority = given.toLowerCase();
  const [host = ""] = authority.slice(authority.lastIndexOf("@") + 1).split(":", 1);
  return { authority, host, rest };
}

/** Characters that nobody sees can make a text read as another one. Joiners belong to emoji and to some scripts. */
export function hasHiddenCharacters(text: string): boolean {
  return /(?![\u200c\u200d])[\p{Cc}\p{Cf}]/u.test(text);
}

/** For a name, which people copy together with marks that nobody sees. */
export function withoutHiddenMarks(text: string): string {
  return text.replace(/(?![\u200c\u200d])\p{Cf}/gu, "");
}

/** In UTF-8. A huge link isn't encoded to find that out. */
export function hasMoreBytesThan(url: string, limit: number): boolean {
  return url.length > limit || new TextEncoder().encode(url).length > limit;
}
