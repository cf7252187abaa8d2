import { type JSONObject, objectValue } from "../values/json";

/** How far this device and an account have the same look. */
export interface SyncState {
  /** The e-mail address of the account, in lower case. Null while sync is off. */
  readonly account: string | null;
  /** Of the account's copy that this device last matched. 0: none yet. */
  readonly revision: number;
  /** The IDs of the own themes that the account had then, without those that were deleted here since. */
  readonly themes: readonly string[];
  /** The look was changed here, and the account doesn't have that yet. */
  readonly pending: boolean;
  /** The service won't take that change. */
  readonly refused: boolean;
  /** The accounts for which somebody turned sync off here. */
  readonly off: readonly string[];
}

const NEVER_SYNCED = { revision: 0, themes: [], pending: false, refused: false } as const;

/** Whatever is damaged counts as never saved. */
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

/** It stays off for that account until somebody turns it on again. */
export function turnedOff({ off }: SyncState, account: string): SyncState {
  return { ...NEVER_SYNCED, account: null, off: [...off.filter(each => each !== account), account] };
}

/** The account before isn't known to have this device's look as it is. */
export function isUnsent({ account, revision, pending }: SyncState): boolean {
  return account !== null && (pending || revision === 0);
}
