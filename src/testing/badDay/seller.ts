import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { Files } from "../../app/storage/files";
import { sleep } from "../../core/http/http";
import type { TransportRequest } from "../../core/http/transport";
import { MAKER } from "../../core/maker";
import type { PanelIntents, PanelState } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import type { PictureData } from "../../core/quotePicture/pictureData";
import { isCancellation } from "../../core/values/errors";
import { panelIntents } from "../../main/panel/panelIntents";
import { memoryFiles } from "../computer/memoryFiles";
import { testWindows } from "../people/models";
import { signedInFiles, signedInModel } from "../people/signedIn";
import { connectionWith } from "../service/plandrel";
import type { TroubledService } from "./troubledService";

/** Successful response that an app has received. */
export interface Answered {
  readonly app: AppModel;
  readonly request: TransportRequest;
  readonly text: string;
  readonly askedAt: number;
}

/** Intents that only navigate or show something. */
const LOOKS = /^(?:switch|select|set(?:Query|StatusFilter)|show|close|leave)/;
/** Ms that the page takes to draw a quote picture. */
const PAINTING = 200;
/** Ms after which a response counts as late. */
const PATIENCE = 2_000;

/** Simulated salesperson with their own computer. The app can be killed, and restarted with the files it left. */
export class Seller {
  /** Texts copied to the clipboard, latest last. */
  readonly copied: string[] = [];
  /** Called when the panel may show something new. */
  onNews: (() => void) | null = null;
  onAnswer: ((answered: Answered) => void) | null = null;
  onCopied: ((text: string) => void) | null = null;
  /** Called with each finished quote picture, and the time at which the page began it. */
  onPicture: ((picture: PictureData, askedAt: number) => void) | null = null;
  /** Time of the last failed or late request. 0 if there was none. */
  troubledAt = 0;
  /** Requests without a response. */
  private readonly asking = new Set<{ readonly since: number }>();
  /** Increases when the panel may have changed. */
  changes = 0;
  /** Number of actions, without navigation. */
  deeds = 0;
  private isTurnedAway = false;
  /** Number of texts copied before the last start of the app. */
  private copiedBefore = 0;
  private readonly disk = signedInFiles(connectionWith(), memoryFiles());
  private life = this.start();

  constructor(
    private readonly service: TroubledService,
    readonly device: string,
  ) {}

  /** Number of requests without a response. */
  get waiting(): number {
    return this.asking.size;
  }

  get app() {
    return this.life.app;
  }

  get state(): PanelState {
    return panelState(this.app, "1.0.0", null);
  }

  send<Name extends keyof PanelIntents>(name: Name, ...args: Parameters<PanelIntents[Name]>): void {
    if (!LOOKS.test(name)) this.deeds += 1;
    (this.life.intents[name] as (...args: readonly unknown[]) => void)(...args);
  }

  /** Opens a record, and closes sheets that would cover it. */
  look(mode: SearchMode, id: string): void {
    this.send("closePackage");
    this.send("closeSquareSales");
    this.send("switchMode", mode);
    this.send("setQuery", "");
    this.send("selectDocument", id);
  }

  /** Expires the sign-in. The service refuses to renew it. */
  loseSignIn(): void {
    const { payments } = this.app;
    const session = payments.client?.session;
    if (session) session.current = { ...session.current, accessExpires: 0 };
    this.isTurnedAway = true;
    payments.refreshAccount();
  }

  signInAgain(): void {
    this.isTurnedAway = false;
    if (!this.app.payments.isConnected) void this.app.payments.signIn();
  }

  /** True if a request failed or was late in the last `within` ms. */
  hadTrouble(within: number): boolean {
    const isLate = [...this.asking].some(({ since }) => Date.now() - since > PATIENCE);
    return isLate || Date.now() - this.troubledAt <= within;
  }

  /** Text on the clipboard. Empty if it was copied before the last start of the app. */
  get pasted(): string {
    return this.copied.slice(this.copiedBefore).at(-1) ?? "";
  }

  restart(): void {
    this.deeds += 1;
    this.copiedBefore = this.copied.length;
    this.life.isOver = true;
    this.changes += 1;
    this.asking.clear();
    this.life = this.start();
  }

  /** Does the page's part of a quote picture, without drawing it. */
  private async paint({ quotePictures }: AppModel): Promise<void> {
    const askedAt = Date.now();
    const source = await quotePictures.quotePictureSource();
    await sleep(PAINTING);
    const { snapshot } = quotePictures;
    if ("error" in source || !snapshot || !quotePictures.isPictureCurrent(snapshot)) return;
    quotePictures.pictureAccepted();
    this.onPicture?.(source.data, askedAt);
  }

  /** Adds the device's name to a request, so that tests know who made a change. */
  private named(request: TransportRequest): TransportRequest {
    return { ...request, headers: { ...request.headers, device: this.device } };
  }

  private start() {
    const life = { isOver: false };
    const app = signedInModel(ofLife(this.disk, life), {
      device: this.device,
      copy: async text => {
        this.copied.push(text);
        if (!life.isOver) this.onCopied?.(text);
      },
      platform: {
        openURL: async address => void app.deliverSignInCallback(callback(address)),
        readText: async () => this.copied.at(-1) ?? "",
      },
      transport: async (request, signal) => {
        if (life.isOver) return new Promise(() => {});
        if (this.isTurnedAway && request.url.includes("/api/oauth/")) return TURNED_AWAY;
        const askedAt = Date.now();
        const asked = { since: askedAt };
        this.asking.add(asked);
        try {
          const { text, ...answer } = await this.service.line(this.named(request), signal);
          if (answer.status >= 300 || Date.now() - askedAt > PATIENCE) this.troubledAt = Date.now();
          if (!life.isOver && answer.status < 300) this.onAnswer?.({ app, request, text, askedAt });
          return { ...answer, text };
        } catch (error) {
          if (!isCancellation(error)) this.troubledAt = Date.now();
          throw error;
        } finally {
          this.asking.delete(asked);
          if (life.isOver) await new Promise(() => {});
        }
      },
    });
    app.shown();
    app.subscribe(() => {
      this.changes += 1;
      this.onNews?.();
    });
    let painted = app.quotePictures.pictureRequest;
    app.subscribe(() => {
      if (!this.onPicture || app.quotePictures.pictureRequest === painted) return;
      painted = app.quotePictures.pictureRequest;
      void this.paint(app);
    });
    return Object.assign(life, { app, intents: panelIntents(app, testWindows()) });
  }
}

const TURNED_AWAY = { status: 400, text: '{"error":"invalid_grant"}', header: () => null };

/** Link back to the app after a sign-in in the browser. */
function callback(address: string): string {
  const state = new URL(address).searchParams.get("state");
  return `com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${MAKER.service}`;
}

/** Files that ignore changes once the app was killed. */
function ofLife(disk: Files, life: { readonly isOver: boolean }): Files {
  const unlessOver =
    <Args extends readonly unknown[]>(change: (...args: Args) => void) =>
    (...args: Args) => {
      if (!life.isOver) change(...args);
    };
  return {
    ...disk,
    replace: unlessOver(disk.replace),
    rename: unlessOver(disk.rename),
    remove: unlessOver(disk.remove),
    writeLarge: async (...args) => {
      if (!life.isOver) await disk.writeLarge(...args);
    },
  };
}
