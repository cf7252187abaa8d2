import { deepEqual } from "../values/equal";
import { type AccountAppearance, type AppearanceDocument, UNTOUCHED } from "./appearanceDocument";
import type { SyncState } from "./syncState";

export interface SyncQuestion {
  /** Sync has just been turned on, or both sides have changed since they were the same. */
  readonly reason: "turningOn" | "conflict";
  readonly copy: AccountAppearance;
}

/** What is to be done once the account's copy has been read. */
export type SyncStep =
  | { readonly kind: "none" }
  /** The account gets this device's look, if its copy still has that revision. 0: if it has none. */
  | { readonly kind: "push"; readonly baseRevision: number }
  /** Both have the same look already. */
  | { readonly kind: "remember"; readonly revision: number }
  | { readonly kind: "adopt"; readonly copy: AccountAppearance }
  | { readonly kind: "ask"; readonly question: SyncQuestion }
  /** Somebody took the copy out of the account. Saving it again would undo that. */
  | { readonly kind: "removed" };

/** `hasSeenCopy`: the account had one since sync was turned on here. */
export function afterReading(
  copy: AccountAppearance | null,
  local: AppearanceDocument,
  { revision, pending }: Pick<SyncState, "revision" | "pending">,
  hasSeenCopy: boolean,
): SyncStep {
  const isUntouched = revision === 0 && !pending && deepEqual(local, UNTOUCHED);
  if (!copy) {
    if (revision > 0 || hasSeenCopy) return { kind: "removed" };
    return isUntouched ? { kind: "none" } : { kind: "push", baseRevision: 0 };
  }
  const hasMovedOn = copy.revision !== revision;
  if (deepEqual(copy.document, local)) {
    return hasMovedOn || pending ? { kind: "remember", revision: copy.revision } : { kind: "none" };
  }
  if (isUntouched) return { kind: "adopt", copy };
  if (revision === 0) return { kind: "ask", question: { reason: "turningOn", copy } };
  if (!hasMovedOn) return { kind: "push", baseRevision: revision };
  return pending ? { kind: "ask", question: { reason: "conflict", copy } } : { kind: "adopt", copy };
}

/** Right after a sign-in has turned sync on. The account's look wins. */
export function afterSigningIn(copy: AccountAppearance | null, local: AppearanceDocument): SyncStep {
  if (!copy) return deepEqual(local, UNTOUCHED) ? { kind: "none" } : { kind: "push", baseRevision: 0 };
  return deepEqual(copy.document, local) ? { kind: "remember", revision: copy.revision } : { kind: "adopt", copy };
}

/** What the person reads above "Use this device's" and "Use my account's". */
export function questionPrompt({ reason, copy }: SyncQuestion): string {
  const situation =
    reason === "conflict"
      ? `Your appearance was changed on this device, and in your Quorvel account by ${copy.updatedBy}.`
      : `This device has another appearance than your Quorvel account, where ${copy.updatedBy} saved it.`;
  return `${situation} Which one do you want on all your devices? The other is replaced, with the themes made there.`;
}
