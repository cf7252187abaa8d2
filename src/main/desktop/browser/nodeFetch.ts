import type { Fetch } from "../desktop";

/** Sends HTTP requests with Node.js. Ignores the computer's proxy settings, and certificates that only the system trusts. */
export const nodeFetch: Fetch = (url, request) =>
  // biome-ignore lint/style/noRestrictedGlobals: This is the way online that the browser's desktop hands to the app.
  fetch(url, { ...request, redirect: "manual" });
