import type { Socket } from "node:net";

interface Waiting {
  readonly limit: number;
  readonly done: (line: string) => void;
  readonly failed: (error: Error) => void;
}

/** Reads a connection line by line, and closes it after `deadline` ms. */
export class LineReader {
  /**
   * Received bytes that `next` hasn't returned yet. Stored as a string with one character for each byte, because
   * appending to a string is fast.
   */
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

  /**
   * Next line, without its line break. Rejects if the line has more than `limit` bytes, or if the connection closes
   * first.
   */
  next(limit: number): Promise<string> {
    return new Promise((done, failed) => {
      this.waiting = { limit, done, failed };
      this.pump();
    });
  }

  /**
   * Adds received data. Searches for a line only if the new data can complete one, because searching all data each time
   * would block the app.
   */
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
