/** The company that makes the app and sells with it. Everything that another company's build would change is here. */
export const MAKER = {
  company: {
    name: "Quorvel",
    address: "1200 Foundry Road\nColumbus, OH 43215",
    phone: "(614) 555-0134",
    email: "sales@quorvel.example",
    website: "shop.quorvel.example",
    note: "All cabinets are RTA (ready to assemble) unless assembly is listed on this quote. Prices are subject to change; this quote is an estimate.",
  },
  /** Where its office and its warehouse are. */
  town: "Columbus",
  /** Its organization in Zoho Books. */
  organizationID: "700000001",
  /** Its web service, Plandrel, through which everything live passes. */
  service: "https://plandrel.quorvel.example",
  shop: "https://shop.quorvel.example",
  /** Where new versions of the app are published. */
  releases: "https://tessan.quorvel.example",
} as const;
