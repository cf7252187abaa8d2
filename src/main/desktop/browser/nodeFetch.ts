import type { Fetch } from "../desktop";

/** Ignores the computer's proxy, and certificates that only the system trusts. */
export const nodeFetch: Fetch = (url, request) =>
  // biome-ignore lint/style/noRestrictedGlobals: This is the way online that the browser's desktop hands to the app.
  fetch(url, { ...request, redirect: "manual" });
