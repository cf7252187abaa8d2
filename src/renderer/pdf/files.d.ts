/// <reference types="vite/types/importMeta.d.ts" />

/** The address of a file that is built beside the page. */
declare module "*?url" {
  const address: string;
  export default address;
}
