import type { Socket } from "node:net";

interface Waiting {
  readonly limit: number;
  readonly done: (line: string) => void;
  readonly failed: (error: Error) => void;
}

/** Reads a connection line by line, and ends it at its deadline, whatever the other side does. */
export class LineReader {
  /** What has come and isn't read yet, with a character for each byte. Text can grow byte by byte at little cost. */
  private held = "";
  private waiting: Waiting | null = null;
  private failure: Error | null = null;

  constructor(connection: Socket, deadline: number) {
    const timer = setTimeout(() => connection.destroy(new Error("timeout")), deadline);
    connection.on("data", piece => this.hold(piece.toString("latin1")));
    connection.on("error", error => this.fail(error));
    connection.on("close", () => {
      clearTimeout(timer);
      this.fail(new Error("closed"));
    });
  }

  /** The next line, without its end. Fails when it has more bytes than `limit`, or the connection ends before it does. */
  next(limit: number): Promise<string> {
    return new Promise((done, failed) => {
      this.waiting = { limit, done, failed };
      this.pump();
    });
  }

  /** Looks for a line only when there may be one: to search all that is held for each piece would hold up the app. */
  private hold(piece: string): void {
    this.held += piece;
    if (piece.includes("\n") || this.held.length > (this.waiting?.limit ?? 0)) this.pump();
  }

  private pump(): void {
    if (!this.waiting) return;
    const { limit, done } = this.waiting;
    const end = this.held.indexOf("\n");
    if ((end < 0 ? this.held.length : end) > limit) this.fail(new Error("too long"));
    else if (end < 0) this.giveUp();
    else {
      const line = Buffer.from(this.held.slice(0, end), "latin1").toString();
      this.held = this.held.slice(end + 1);
      this.waiting = null;
      done(line);
    }
  }

  private fail(error: Error): void {
    this.failure ??= error;
    this.giveUp();
  }

  private giveUp(): void {
    if (!this.failure) return;
    this.waiting?.failed(this.failure);
    this.waiting = null;
  }
}
