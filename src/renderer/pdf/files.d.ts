/// <reference types="vite/types/importMeta.d.ts" />

/** URL of a file that is delivered with the page. */
declare module "*?url" {
  const address: string;
  export default address;
}
