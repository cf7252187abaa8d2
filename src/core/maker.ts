/** Company that makes and uses the app. A build for another company only has to change these values. */
export const MAKER = {
  company: {
    name: "Quorvel",
    address: "1200 Foundry Road\nColumbus, OH 43215",
    phone: "(614) 555-0134",
    email: "sales@quorvel.example",
    website: "shop.quorvel.example",
    note: "All cabinets are RTA (ready to assemble) unless assembly is listed on this quote. Prices are subject to change; this quote is an estimate.",
  },
  /** Town of the company's office and warehouse. */
  town: "Columbus",
  /** ID of the company's organization in Zoho Books. */
  organizationID: "700000001",
  /** URL of the company's server, through which the app reaches Zoho. */
  service: "https://plandrel.quorvel.example",
  shop: "https://shop.quorvel.example",
  /** URL where new versions of the app are published. */
  releases: "https://tessan.quorvel.example",
} as const;
