/** Encrypts short texts so that only the current user of this computer can read them. */
export interface SafeStorageBox {
  readonly isAvailable: boolean;
  encrypt(text: string): Uint8Array;
  decrypt(bytes: Uint8Array): string;
}
