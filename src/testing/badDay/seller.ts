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

/** What an app has got an answer to. */
export interface Answered {
  readonly app: AppModel;
  readonly request: TransportRequest;
  readonly text: string;
  readonly askedAt: number;
}

/** By these somebody goes elsewhere, or has a look. */
const LOOKS = /^(?:switch|select|set(?:Query|StatusFilter)|show|close|leave)/;
/** In milliseconds. So long the page paints a picture. */
const PAINTING = 200;
/** In milliseconds. Whoever waits longer for an answer has a bad line. */
const PATIENCE = 2_000;

/** Somebody at their own computer. Their app can be killed, and started again on what it left behind. */
export class Seller {
  /** The texts that they have copied. */
  readonly copied: string[] = [];
  /** Called once something has changed in what their panel draws. */
  onNews: (() => void) | null = null;
  onAnswer: ((answered: Answered) => void) | null = null;
  onCopied: ((text: string) => void) | null = null;
  /** Called with each picture that a customer can have from now on, and when the page asked for it. */
  onPicture: ((picture: PictureData, askedAt: number) => void) | null = null;
  /** When a request of theirs last failed, or was late. */
  troubledAt = 0;
  /** Their requests that have no answer. */
  private readonly asking = new Set<{ readonly since: number }>();
  /** Grows with whatever may change what their panel draws. */
  changes = 0;
  /** How often they have asked for more than to see something. */
  deeds = 0;
  private isTurnedAway = false;
  /** How many texts they had copied when their app was last started. */
  private copiedBefore = 0;
  private readonly disk = signedInFiles(connectionWith(), memoryFiles());
  private life = this.start();

  constructor(
    private readonly service: TroubledService,
    readonly device: string,
  ) {}

  /** How many of their requests have no answer. */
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

  /** With nothing over it that is left from before. */
  look(mode: SearchMode, id: string): void {
    this.send("closePackage");
    this.send("closeSquareSales");
    this.send("switchMode", mode);
    this.send("setQuery", "");
    this.send("selectDocument", id);
  }

  /** The service takes their sign-in no more. */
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

  /** In the last so many milliseconds the service didn't answer them as it should. */
  hadTrouble(within: number): boolean {
    const isLate = [...this.asking].some(({ since }) => Date.now() - since > PATIENCE);
    return isLate || Date.now() - this.troubledAt <= within;
  }

  /** The text on the clipboard. Empty if it is from before their app was started. */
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

  /** As the page does, which hands in what it has painted. */
  private async paint({ quotePictures }: AppModel): Promise<void> {
    const askedAt = Date.now();
    const source = await quotePictures.quotePictureSource();
    await sleep(PAINTING);
    const { snapshot } = quotePictures;
    if ("error" in source || !snapshot || !quotePictures.isPictureCurrent(snapshot)) return;
    quotePictures.pictureAccepted();
    this.onPicture?.(source.data, askedAt);
  }

  /** For whoever wants to know who has changed something. */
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

/** In their browser they sign in at once. */
function callback(address: string): string {
  const state = new URL(address).searchParams.get("state");
  return `com.quorvel.tessan://plandrel/callback?code=1&state=${state}&iss=${MAKER.service}`;
}

/** Nothing is written any more once the app's life is over. */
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
