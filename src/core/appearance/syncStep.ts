import { deepEqual } from "../values/equal";
import { withID } from "../values/lists";
import { type AccountAppearance, type AppearanceDocument, UNTOUCHED } from "./appearanceDocument";
import type { SyncState } from "./syncState";
import { MAX_THEMES, type Theme } from "./theme";

export interface SyncQuestion {
  /**
   * "turningOn": sync is new on this device. "conflict": the device and the account have both changed since the last
   * sync.
   */
  readonly reason: "turningOn" | "conflict";
  readonly copy: AccountAppearance;
}

/** What to do after reading the appearance that is stored in the account. */
export type SyncStep =
  | { readonly kind: "none" }
  /**
   * Upload this device's appearance. `baseRevision` is the account's revision that it replaces. 0 means that there is
   * none.
   */
  | { readonly kind: "push"; readonly baseRevision: number }
  /** The device and the account match already, so only the revision is saved. */
  | { readonly kind: "remember"; readonly revision: number }
  /** Use the account's appearance. `made` are themes that only this device has. They are kept, and uploaded next. */
  | { readonly kind: "adopt"; readonly copy: AccountAppearance; readonly made: readonly Theme[] }
  | { readonly kind: "ask"; readonly question: SyncQuestion }
  /** The appearance was deleted from the account by another device or app. Uploading it again would undo that. */
  | { readonly kind: "removed" };

/** Decides how to sync after reading `copy`, the appearance stored in the account. Null means that none is stored. */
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

/** Decides how to sync right after a sign-in. `themes` are the IDs of the themes that the previously used account has. */
export function afterSigningIn(
  copy: AccountAppearance | null,
  local: AppearanceDocument,
  themes: readonly string[],
): SyncStep {
  if (!copy) return deepEqual(local, UNTOUCHED) ? { kind: "none" } : { kind: "push", baseRevision: 0 };
  if (deepEqual(copy.document, local)) return { kind: "remember", revision: copy.revision };
  return adopting(copy, local, { themes, reason: "turningOn" });
}

/**
 * Uses the account's appearance, and keeps themes that exist only on this device. Asks the user if there would be too
 * many themes.
 */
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

/** Text above the buttons "Use this device's" and "Use my account's". */
export function questionPrompt({ reason, copy }: SyncQuestion): string {
  const situation =
    reason === "conflict"
      ? `Your appearance was changed on this device, and in your Quorvel account by ${copy.updatedBy}.`
      : `This device has another appearance than your Quorvel account, where ${copy.updatedBy} saved it.`;
  return `${situation} Which one do you want on all your devices? The other is replaced, with the themes made there.`;
}
