import { type JSONObject, objectValue } from "../values/json";

/** What this device knows about its sync with the user's account. */
export interface SyncState {
  /** E-mail address of the synced account, in lower case. Null while sync is off. */
  readonly account: string | null;
  /** Revision of the account's appearance at the last sync. 0 before the first sync. */
  readonly revision: number;
  /** IDs of the user's themes that the account had at the last sync, without themes deleted on this device since. */
  readonly themes: readonly string[];
  /** True if changes made on this device aren't in the account yet. */
  readonly pending: boolean;
  /** True if the service rejected the pending changes. */
  readonly refused: boolean;
  /** E-mail addresses of the accounts for which the user turned sync off on this device. */
  readonly off: readonly string[];
}

const NEVER_SYNCED = { revision: 0, themes: [], pending: false, refused: false } as const;

/** Decodes the saved sync state. Uses the state before the first sync for missing and damaged values. */
export function readSyncState(value: unknown): SyncState {
  const saved: JSONObject = objectValue(value) ?? {};
  const account = typeof saved.account === "string" && saved.account ? saved.account.toLowerCase() : null;
  const pending = account !== null && saved.pending === true;
  return {
    account,
    revision: account !== null && isRevision(saved.revision) ? saved.revision : 0,
    themes: account === null ? [] : texts(saved.themes),
    pending,
    refused: pending && saved.refused === true,
    off: texts(saved.off).map(each => each.toLowerCase()),
  };
}

function texts(value: unknown): readonly string[] {
  return Array.isArray(value) ? value.filter(each => typeof each === "string") : [];
}

function isRevision(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) >= 0;
}

export function turnedOn({ off }: SyncState, account: string): SyncState {
  return { ...NEVER_SYNCED, account, off: off.filter(each => each !== account) };
}

/** State after the user has turned sync off for the account. It stays off until the user turns it on again. */
export function turnedOff({ off }: SyncState, account: string): SyncState {
  return { ...NEVER_SYNCED, account: null, off: [...off.filter(each => each !== account), account] };
}

/** True if the account may lack changes made on this device. */
export function isUnsent({ account, revision, pending }: SyncState): boolean {
  return account !== null && (pending || revision === 0);
}
