import { expect, test } from "vitest";
import { OAuthProof } from "./oauthProof";

test("the challenge is as RFC 7636 has it in its appendix B", async () => {
  const proof = new OAuthProof("dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk");
  expect(await proof.challenge()).toBe("E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM");
});

test("each proof has secrets of its own", () => {
  const secrets = [new OAuthProof(), new OAuthProof()].flatMap(({ verifier, state }) => [verifier, state]);
  expect(new Set(secrets).size).toBe(4);
  for (const secret of secrets) expect(secret).toMatch(/^[\w-]{43}$/);
});
