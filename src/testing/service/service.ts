import { once } from "node:events";
import { createServer, type IncomingMessage, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { Readable } from "node:stream";
import { text } from "node:stream/consumers";
import type { KoaContextWithOIDC } from "oidc-provider";
import { OAuthProof } from "../../core/plandrel/oauthProof";
import { PlandrelAPI } from "../../core/plandrel/plandrelAPI";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { exchange } from "../../core/plandrel/plandrelSession";
import { parseJSONObject } from "../../core/values/json";
import { fetchTransport } from "../computer/nodeNetwork";
import { type Person, SAM } from "./account";
import { browse } from "./browser";
import { company } from "./company/company";
import { lately, misbehave } from "./faults";
import { APP_LINK, GRANTS, type OAuthPolicy, OAuthServer, SIGN_IN_PAGES } from "./oauth";
import { linkedPdf } from "./records/messages";
import { type Answer, give, givePage, INSUFFICIENT_SCOPE, Refusal, type Routes, UNKNOWN_TOKEN } from "./routes";
import { Shop } from "./shop/shop";
import { type Asked, StandIn, serviceRoutes } from "./standIn";
import { showroom } from "./zoho/zoho";
import type { ZohoRoutes } from "./zoho/zohoRelay";

const OAUTH = /^(\/api)?\/oauth\//;
/** Header of requests that prepare a test. They aren't listed in `asked`, and no fault applies to them. */
const PREPARATION = "x-preparation";

export interface ServiceOptions {
  /** Default: a free port. */
  readonly port?: number;
  /** Receives the link at the end of a sign-in in the browser, as Windows passes it to the app. */
  readonly openLink?: (link: string) => void;
  /** Lifetime of an access token in seconds. */
  readonly tokenLife?: number;
  readonly person?: Person;
  /** True fills Zoho with a company's customers and documents. By default, there are only items. */
  readonly hasCompany?: boolean;
  /** Additional Zoho routes of a test. */
  readonly zohoRoutes?: ZohoRoutes;
}

/** Local copy of the company's service, with its own HTTP and OAuth servers. */
export class Service extends StandIn implements OAuthPolicy {
  tokenLife: number;
  grants = GRANTS;
  openLink: (link: string) => void;

  readonly shop: Shop;
  private readonly failures: unknown[] = [];
  private readonly oauth: OAuthServer;

  constructor(
    private readonly server: Server,
    readonly address: string,
    private readonly routes: Routes,
    { person = SAM, tokenLife = 3600, openLink = () => {}, hasCompany = false }: ServiceOptions,
  ) {
    super(person, hasCompany ? company() : showroom());
    this.tokenLife = tokenLife;
    this.openLink = openLink;
    this.shop = new Shop(address);
    this.oauth = new OAuthServer(address, this);
    const { provider } = this.oauth;
    provider.use((ctx, next) => this.handle(ctx as KoaContextWithOIDC, next));
    provider.on("server_error", (_, error) => this.fail(error));
    provider.app.on("error", (error, { socket }: KoaContextWithOIDC) => {
      if (!socket.destroyed) this.fail(error); // A destroyed socket means that the app closed the connection.
    });
    server.on("request", provider.callback());
  }

  /** Creates a new sign-in, for a test that begins signed in. */
  async connection(changes: Partial<PlandrelConnection> = {}): Promise<PlandrelConnection> {
    const proof = new OAuthProof();
    const page = PlandrelAPI.authorizationURL(this.address, proof.state, await proof.challenge());
    const link = await browse(page, { [PREPARATION]: "sign-in" });
    const code = PlandrelAPI.authorizationCode(link ?? "", proof.state, this.address);
    const connection = await exchange(
      code,
      proof.verifier,
      this.address,
      request => fetchTransport({ ...request, headers: { ...request.headers, [PREPARATION]: "sign-in" } }),
      Date.now(),
    );
    return { ...connection, ...changes };
  }

  /** Signs in through a simulated browser that opens this address. Resolves when `openLink` has the link. */
  async browse(address: string): Promise<void> {
    await browse(address);
  }

  revokeAll(): void {
    this.oauth.revokeAll();
  }

  /** Throws if the service had an unexpected error. */
  check(): void {
    const [failure] = this.failures.splice(0);
    if (failure) throw failure;
  }

  /** Throws if the service had an unexpected error. */
  async stop(): Promise<void> {
    const closed = once(this.server, "close");
    this.server.close();
    this.server.closeAllConnections();
    await closed;
    this.check();
  }

  private async handle(ctx: KoaContextWithOIDC, next: () => Promise<unknown>): Promise<void> {
    const isPreparation = ctx.get(PREPARATION) !== "";
    if (isPreparation || ctx.path.startsWith(SIGN_IN_PAGES)) await next();
    else await this.serve(ctx, next);
    const link = ctx.response.get("Location");
    if (isPreparation || !link.startsWith(APP_LINK)) return;
    ctx.remove("Location");
    ctx.status = 200;
    givePage(ctx, "You can close this page.");
    this.openLink(link);
  }

  private async serve(ctx: KoaContextWithOIDC, next: () => Promise<unknown>): Promise<void> {
    const asked = await read(ctx);
    this.asked.push(asked);
    const work = async () => {
      if (OAUTH.test(ctx.path)) await next();
      else if (this.shop.serves(ctx.path)) this.shop.answer(ctx, asked.query);
      else give(ctx, await this.answer(asked));
      if (ctx.status < 300) this.done.push(asked);
    };
    const fault = this.faultOf(asked);
    if (!fault) await work();
    else if ("late" in fault) await lately(asked, fault, work);
    else await misbehave(ctx, fault, work);
  }

  private async answer(asked: Asked): Promise<Answer> {
    const route = this.routes[asked.route];
    if (!route) return linkedPdf(this.zoho, asked) ?? new Refusal(404);
    if (route.scope === null) return this.run(route, asked);
    const scopes = await this.oauth.scopes(asked.headers.authorization?.replace("Bearer ", "") ?? "");
    if (!scopes) return UNKNOWN_TOKEN;
    if (!scopes.has(route.scope)) return INSUFFICIENT_SCOPE;
    return this.run(route, asked);
  }

  private fail(error: unknown): void {
    console.error(error);
    this.failures.push(error);
  }
}

export async function startService(options: ServiceOptions = {}): Promise<Service> {
  const routes = serviceRoutes(options.zohoRoutes);
  const server = createServer().listen(options.port ?? 0, "127.0.0.1");
  await once(server, "listening");
  return new Service(server, `http://127.0.0.1:${(server.address() as AddressInfo).port}`, routes, options);
}

async function read(ctx: KoaContextWithOIDC): Promise<Asked> {
  const sent = await text(ctx.req);
  const isForm = Boolean(ctx.is("urlencoded"));
  if (isForm) ctx.req = Readable.from(Buffer.from(sent)) as IncomingMessage; // Restores the body, because the OAuth server reads it again.
  return {
    route: `${ctx.method} ${ctx.path}`,
    origin: ctx.origin,
    query: Object.fromEntries(new URLSearchParams(ctx.querystring)),
    headers: ctx.headers,
    body: isForm ? Object.fromEntries(new URLSearchParams(sent)) : parseJSONObject(sent),
  };
}
