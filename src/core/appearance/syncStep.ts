import { deepEqual } from "../values/equal";
import { withID } from "../values/lists";
import { type AccountAppearance, type AppearanceDocument, UNTOUCHED } from "./appearanceDocument";
import type { SyncState } from "./syncState";
import { MAX_THEMES, type Theme } from "./theme";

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
  /** This device gets the account's look, and the account those themes that only this device has. */
  | { readonly kind: "adopt"; readonly copy: AccountAppearance; readonly made: readonly Theme[] }
  | { readonly kind: "ask"; readonly question: SyncQuestion }
  /** Somebody took the copy out of the account. Saving it again would undo that. */
  | { readonly kind: "removed" };

/**
 * Only what is pending counts as a change made here. Anything else that differs comes from a file that was lost or is older
 * than the state. `hasSeenCopy`: the account had one since sync was turned on here.
 */
export function afterReading(
  copy: AccountAppearance | null,
  local: AppearanceDocument,
  state: Pick<SyncState, "revision" | "pending" | "themes">,
  hasSeenCopy: boolean,
): SyncStep {
  const { revision, pending, themes } = state;
  const isUntouched = revision === 0 && !pending && deepEqual(local, UNTOUCHED);
  if (!copy) {
    if (revision > 0 || hasSeenCopy) return { kind: "removed" };
    return isUntouched ? { kind: "none" } : { kind: "push", baseRevision: 0 };
  }
  const own = copy.document.appearance.themes;
  if (deepEqual(copy.document, local)) {
    const matched = { revision: copy.revision, pending: false, themes: own.map(({ id }) => id) };
    return deepEqual({ revision, pending, themes }, matched)
      ? { kind: "none" }
      : { kind: "remember", revision: copy.revision };
  }
  if (revision === 0 && !isUntouched) return { kind: "ask", question: { reason: "turningOn", copy } };
  if (!pending) return adopting(copy, local, { themes, reason: "conflict" });
  const hasLost = own.some(({ id }) => themes.includes(id) && !withID(local.appearance.themes, id));
  return copy.revision === revision && !hasLost
    ? { kind: "push", baseRevision: revision }
    : { kind: "ask", question: { reason: "conflict", copy } };
}

/** Right after a sign-in has turned sync on. The account's look wins. `themes`: the IDs of those that another account has. */
export function afterSigningIn(
  copy: AccountAppearance | null,
  local: AppearanceDocument,
  themes: readonly string[],
): SyncStep {
  if (!copy) return deepEqual(local, UNTOUCHED) ? { kind: "none" } : { kind: "push", baseRevision: 0 };
  if (deepEqual(copy.document, local)) return { kind: "remember", revision: copy.revision };
  return adopting(copy, local, { themes, reason: "turningOn" });
}

/** A theme that no account is known to have had was made here, and stays. If there is no room for it, the person decides. */
function adopting(
  copy: AccountAppearance,
  local: AppearanceDocument,
  { themes, reason }: Pick<SyncState, "themes"> & Pick<SyncQuestion, "reason">,
): SyncStep {
  const own = copy.document.appearance.themes;
  const made = local.appearance.themes.filter(({ id }) => !themes.includes(id) && !withID(own, id));
  const hasRoom = made.length === 0 || own.length + made.length <= MAX_THEMES;
  return hasRoom ? { kind: "adopt", copy, made } : { kind: "ask", question: { reason, copy } };
}

/** What the person reads above "Use this device's" and "Use my account's". */
export function questionPrompt({ reason, copy }: SyncQuestion): string {
  const situation =
    reason === "conflict"
      ? `Your appearance was changed on this device, and in your Quorvel account by ${copy.updatedBy}.`
      : `This device has another appearance than your Quorvel account, where ${copy.updatedBy} saved it.`;
  return `${situation} Which one do you want on all your devices? The other is replaced, with the themes made there.`;
}
