/**
 * What every process that runs this code has: the main process, the pages and the quoting server.
 * Anything beyond it is an interface that the main process fills in.
 */
declare function setTimeout(callback: () => void, milliseconds?: number): unknown;
declare function clearTimeout(timer: unknown): void;
declare function queueMicrotask(callback: () => void): void;

/** For spans, in milliseconds. It goes on evenly when the computer's time is set. */
declare const performance: { now(): number };

interface AbortSignal {
  readonly aborted: boolean;
  addEventListener(type: "abort", listener: () => void, options?: { readonly once?: boolean }): void;
  removeEventListener(type: "abort", listener: () => void): void;
}

declare class AbortController {
  readonly signal: AbortSignal;
  abort(): void;
}

declare class TextEncoder {
  encode(text: string): Uint8Array;
}

declare class TextDecoder {
  constructor(label?: "utf-8", options?: { readonly fatal?: boolean });
  decode(bytes: Uint8Array): string;
}

/** Base64 of a text whose characters each stand for a byte. */
declare function btoa(bytes: string): string;
declare function atob(text: string): string;

declare const crypto: {
  getRandomValues(bytes: Uint8Array): Uint8Array;
  readonly subtle: { digest(algorithm: "SHA-256", bytes: Uint8Array): Promise<ArrayBuffer> };
};

declare const console: { error(...values: readonly unknown[]): void };
