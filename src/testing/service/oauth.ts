import { generateKeyPairSync, randomUUID } from "node:crypto";
import Provider, { type Adapter, type AdapterPayload, type JWK, type KoaContextWithOIDC } from "oidc-provider";

const CLIENT = "quorvel-tessan";
const ACCOUNT = "salesperson";
const DAY = 24 * 60 * 60;

export const APP_LINK = "com.quorvel.tessan://";
const CONSENT = "/consent";
/** Path of all pages that the browser visits during a sign-in, except the first. */
export const SIGN_IN_PAGES = "/oauth/authorize/";
export const GRANTS: readonly string[] = [
  "payments",
  "assistant",
  "designs.read",
  "sales.orders",
  "zoho",
  "skelda.capture",
];

/** Read at each use, so that a test can change the rules at any time. */
export interface OAuthPolicy {
  /** Lifetime of an access token in seconds. */
  readonly tokenLife: number;
  /** Scopes granted at a sign-in and at the next renewal. If empty, the user declines. */
  readonly grants: readonly string[];
}

/** Real OAuth server from a library, with one client and one user. */
export class OAuthServer {
  readonly provider: Provider;
  private readonly records = new Map<string, AdapterPayload>();

  constructor(
    private readonly origin: string,
    private readonly policy: OAuthPolicy,
  ) {
    this.provider = new Provider(origin, {
      clients: [
        {
          client_id: CLIENT,
          application_type: "native",
          token_endpoint_auth_method: "none",
          redirect_uris: [`${APP_LINK}plandrel/callback`],
          grant_types: ["authorization_code", "refresh_token"],
          response_types: ["code"],
          id_token_signed_response_alg: "ES256",
        },
      ],
      routes: { authorization: "/oauth/authorize", token: "/api/oauth/token", revocation: "/api/oauth/revoke" },
      pkce: { required: () => true, methods: ["S256"] },
      rotateRefreshToken: true,
      issueRefreshToken: async () => true,
      expiresWithSession: async () => false,
      features: {
        devInteractions: { enabled: false },
        revocation: { enabled: true },
        resourceIndicators: {
          enabled: true,
          getResourceServerInfo: () => ({ scope: policy.grants.join(" "), accessTokenFormat: "opaque" }),
        },
      },
      interactions: { url: (_, { uid }) => `${SIGN_IN_PAGES}${uid}${CONSENT}` },
      findAccount: (_, accountId) => ({ accountId, claims: () => ({ sub: accountId }) }),
      ttl: {
        AccessToken: () => policy.tokenLife,
        AuthorizationCode: 60,
        Grant: DAY,
        Interaction: DAY,
        RefreshToken: DAY,
        Session: DAY,
      },
      adapter: model => this.adapter(model),
      cookies: { keys: [randomUUID()] },
      jwks: { keys: [signingKey()] },
      renderError: (ctx, error) => {
        ctx.body = error;
      },
    });
    this.provider.use(async (ctx, next) => {
      if (ctx.path.endsWith(CONSENT)) ctx.redirect(await this.answerConsent(ctx as KoaContextWithOIDC));
      else await next();
    });
  }

  /** Scopes of an access token, or null if the token is unknown, expired or revoked. */
  async scopes(token: string): Promise<ReadonlySet<string> | null> {
    return (await this.provider.AccessToken.find(token))?.scopes ?? null;
  }

  /** Accepts the consent page for the user. Returns the address to which the browser continues. */
  private async answerConsent({ req, res }: KoaContextWithOIDC): Promise<string> {
    // Each sign-in has its own grant, so that revoking one doesn't end the others.
    const grant = new this.provider.Grant({ accountId: ACCOUNT, clientId: CLIENT });
    grant.addResourceScope(this.origin, this.policy.grants.join(" "));
    const consent = { grantId: await grant.save() };
    return this.provider.interactionResult(req, res, { login: { accountId: ACCOUNT }, consent });
  }

  revokeAll(): void {
    this.records.clear();
  }

  private adapter(model: string): Adapter {
    const { records } = this;
    const key = (id: string) => `${model} ${id}`;
    return {
      upsert: async (id, payload) => void records.set(key(id), payload),
      find: async id => records.get(key(id)),
      findByUid: async uid => [...records.values()].find(record => record.uid === uid),
      findByUserCode: async () => {},
      consume: async id => void Object.assign(records.get(key(id)) ?? {}, { consumed: true }),
      destroy: async id => void records.delete(key(id)),
      revokeByGrantId: async grantId => {
        for (const [name, record] of records) {
          if (name.startsWith(key("")) && record.grantId === grantId) records.delete(name);
        }
      },
    };
  }
}

/** Required by the library, but never used for this app. */
function signingKey(): JWK {
  return generateKeyPairSync("ec", { namedCurve: "P-256" }).privateKey.export({ format: "jwk" }) as JWK;
}
