import type { Fetch } from "../desktop";

/** Knows neither the computer's proxy nor the certificates that only the system trusts. */
export const nodeFetch: Fetch = (url, request) =>
  // biome-ignore lint/style/noRestrictedGlobals: This is the way online that the browser's desktop hands to the app.
  fetch(url, { ...request, redirect: "manual" });
