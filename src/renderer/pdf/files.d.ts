/** The address of a file that is built beside the page. */
declare module "*?url" {
  const address: string;
  export default address;
}

/** A file as the data address that holds it. */
declare module "*?url&inline" {
  const data: string;
  export default data;
}
