import { trimSpaces } from "../../core/values/text";

export const BuildLabel = {
  /** Returns the version and commit for display: "v1.2.0 · 0a1b2c3". Returns "dev" if both are unknown. */
  make(version: string | null, revision: string | null): string {
    const number = trimSpaces(version ?? "");
    const commit = /^[0-9a-f]{7,}$/.exec(trimSpaces(revision ?? "").toLowerCase())?.[0].slice(0, 7);
    return [number && `v${number}`, commit].filter(Boolean).join(" · ") || "dev";
  },
};
