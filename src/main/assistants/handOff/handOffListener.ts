import { randomBytes } from "node:crypto";
import { once } from "node:events";
import { chmodSync, lstatSync, mkdirSync, rmSync } from "node:fs";
import { createServer, type Server, type Socket } from "node:net";
import {
  type HandOffKey,
  handOffDirectory,
  hasRoomForSocket,
  keyText,
  newEndpoint,
  readKeyFile,
  removeKeyFile,
  writeKeyFile,
} from "./handOffKey";
import { HandOffWire } from "./handOffWire";
import { isOtherListening } from "./otherCopy";
import { type ReceiveHandOff, serveHandOff } from "./serveHandOff";

/** Receives quotes that this user's AI assistants send while the app runs. */
export class HandOffListener {
  private readonly connections = new Set<Socket>();
  private readonly server: Server;

  private constructor(
    private readonly folder: string,
    private readonly key: HandOffKey,
    receive: ReceiveHandOff,
    deadline: number,
  ) {
    this.server = createServer(connection => {
      this.connections.add(connection);
      connection.on("close", () => this.connections.delete(connection));
      void serveHandOff(connection, key.secret, receive, deadline);
    });
    this.server.maxConnections = HandOffWire.connections;
    this.server.on("error", () => {}); // without this listener, a connection that can't be accepted would crash the app
  }

  /** Starts receiving quotes from AI assistants. Returns null if another copy of the app already receives them. */
  static async start(
    dataFolder: string,
    receive: ReceiveHandOff,
    platform = process.platform,
    deadline = HandOffWire.deadline,
  ): Promise<HandOffListener | null> {
    const folder = handOffDirectory(dataFolder);
    if (!hasRoomForSocket(folder, platform)) {
      throw new Error("The path of Tessan's data folder is too long for its hand-off channel.");
    }
    makePrivate(folder, platform);
    if (await isOtherListening(folder, platform, deadline)) return null;
    const key = { endpoint: newEndpoint(folder, platform), secret: randomBytes(32) };
    const listener = new HandOffListener(folder, key, receive, deadline);
    try {
      await listener.listen(platform);
      writeKeyFile(folder, keyText(key));
      return listener;
    } catch (error) {
      listener.stop();
      throw error;
    }
  }

  /** Synchronous, so that it can run right before the app exits. */
  stop(): void {
    this.server.close(); // removes the socket file too
    for (const connection of this.connections) connection.destroy();
    try {
      if (readKeyFile(this.folder) === keyText(this.key)) removeKeyFile(this.folder);
    } catch {} // a leftover key is useless without a listener
  }

  private async listen(platform: NodeJS.Platform): Promise<void> {
    const { endpoint } = this.key;
    const isSocket = platform !== "win32";
    if (isSocket) rmSync(endpoint, { force: true }); // left behind if the app was killed
    await once(this.server.listen(endpoint), "listening");
    if (isSocket) chmodSync(endpoint, 0o600);
  }
}

function makePrivate(folder: string, platform: NodeJS.Platform): void {
  if (!lstatSync(folder, { throwIfNoEntry: false })) mkdirSync(folder, { recursive: true, mode: 0o700 });
  if (platform === "win32") return;
  const status = lstatSync(folder);
  const isOwn = !process.getuid || status.uid === process.getuid();
  if (!status.isDirectory() || !isOwn) {
    throw new Error("Tessan's hand-off folder isn't a private folder of this user.");
  }
  chmodSync(folder, 0o700);
}
