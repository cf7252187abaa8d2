import { type JSONObject, objectValue } from "../values/json";

/** How far this device and an account have the same look. */
export interface SyncState {
  /** The e-mail address of the account, in lower case. Null while sync is off. */
  readonly account: string | null;
  /** Of the account's copy that this device last matched. 0: none yet. */
  readonly revision: number;
  /** The look was changed here, and the account doesn't have that yet. */
  readonly pending: boolean;
  /** The service won't take that change. */
  readonly refused: boolean;
  /** The accounts for which somebody turned sync off here. */
  readonly off: readonly string[];
}

/** Whatever is damaged counts as never saved. */
export function readSyncState(value: unknown): SyncState {
  const saved: JSONObject = objectValue(value) ?? {};
  const account = typeof saved.account === "string" && saved.account ? saved.account.toLowerCase() : null;
  const off = Array.isArray(saved.off) ? saved.off : [];
  const pending = account !== null && saved.pending === true;
  return {
    account,
    revision: account !== null && isRevision(saved.revision) ? saved.revision : 0,
    pending,
    refused: pending && saved.refused === true,
    off: off.filter(each => typeof each === "string").map(each => each.toLowerCase()),
  };
}

function isRevision(value: unknown): value is number {
  return Number.isSafeInteger(value) && Number(value) >= 0;
}

export function turnedOn({ off }: SyncState, account: string): SyncState {
  return { account, revision: 0, pending: false, refused: false, off: off.filter(each => each !== account) };
}

/** It stays off for that account until somebody turns it on again. */
export function turnedOff({ off }: SyncState, account: string): SyncState {
  const others = off.filter(each => each !== account);
  return { account: null, revision: 0, pending: false, refused: false, off: [...others, account] };
}
