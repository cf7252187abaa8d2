import { MAKER } from "../../core/maker";
import type { Routes } from "./routes";

/** Who is signed in, as the account route says it. */
export interface Person {
  readonly email?: string;
  readonly booksOrganizationId?: string;
  readonly booksOrganizationName?: string;
  readonly configured?: boolean;
  readonly canOverride?: boolean;
  /** What the service calls its AI. */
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
