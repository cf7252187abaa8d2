import { createHash, webcrypto } from "node:crypto";
import { onTestFinished, vi } from "vitest";
import { Chance } from "./chance";

/** Makes a test repeatable: until it ends, the clock is fake and all random values depend on the seed. */
export function seededChance(seed: number): Chance {
  vi.useFakeTimers({ now: Date.UTC(2026, 0, 15, 15) });
  // The real function uses another thread, so its timing would differ.
  vi.spyOn(webcrypto.subtle, "digest").mockImplementation(async (_, data) => sha256(data as Uint8Array));
  const random = new Chance(-seed);
  vi.spyOn(Math, "random").mockImplementation(() => random.next());
  vi.spyOn(webcrypto, "getRandomValues").mockImplementation(
    bytes => (bytes as Uint8Array).map(() => random.below(256)) as never,
  );
  onTestFinished(() => {
    vi.restoreAllMocks();
    vi.useRealTimers();
  });
  return new Chance(seed);
}

function sha256(data: Uint8Array): ArrayBuffer {
  return new Uint8Array(createHash("sha256").update(data).digest()).buffer;
}
