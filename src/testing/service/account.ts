import { MAKER } from "../../core/maker";
import type { Routes } from "./routes";

/** Signed-in user, in the format of the account route. */
export interface Person {
  readonly email?: string;
  readonly booksOrganizationId?: string;
  readonly booksOrganizationName?: string;
  readonly configured?: boolean;
  readonly canOverride?: boolean;
  /** Name of the service's AI. */
  readonly assistant?: string;
  readonly rep?: { readonly name: string; readonly phone?: string; readonly email?: string };
}

export const SAM: Person = {
  email: "sam@quorvel.example",
  booksOrganizationId: MAKER.organizationID,
  booksOrganizationName: MAKER.company.name,
  configured: true,
  canOverride: false,
  assistant: "Quorvel's AI",
  rep: { name: "Sam Ortiz", phone: "(614) 555-0177", email: "sam@quorvel.example" },
};

export const accountRoutes: Routes = {
  "GET /api/tessan/account": { scope: "payments", answer: ({ person }) => ({ ...person }) },
};
