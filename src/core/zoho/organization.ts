export interface Organization {
  readonly id: string;
  readonly name: string;
  readonly currencyCode: string;
  /** Number of decimals in displayed prices. */
  readonly pricePrecision: number;
}

export function makeOrganization(id: string, name: string, currencyCode: string, pricePrecision = 2): Organization {
  return { id, name, currencyCode, pricePrecision: Math.min(Math.max(pricePrecision, 0), 6) };
}
