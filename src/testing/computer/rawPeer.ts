import { once } from "node:events";
import { connect, createServer, type Socket } from "node:net";
import { onTestFinished } from "vitest";

/** Other end of a local connection, controlled by the test. Never closes its side by itself. */
export class RawPeer {
  received = "";

  constructor(readonly socket: Socket) {
    socket.on("data", piece => {
      this.received += piece;
    });
    socket.on("error", () => {});
    onTestFinished(() => void socket.destroy());
  }

  static async connect(endpoint: string): Promise<RawPeer> {
    const peer = new RawPeer(connect({ path: endpoint, allowHalfOpen: true }));
    await once(peer.socket, "connect");
    return peer;
  }

  /** Accepts connections and passes each to `play`. The returned list grows with every connection. */
  static async listen(endpoint: string, play: (peer: RawPeer) => unknown): Promise<readonly RawPeer[]> {
    const peers: RawPeer[] = [];
    const server = createServer({ allowHalfOpen: true }, socket => {
      const peer = new RawPeer(socket);
      peers.push(peer);
      play(peer);
    });
    onTestFinished(() => void server.close());
    await once(server.listen(endpoint), "listening");
    return peers;
  }

  /** Waits for a complete line of the received text, by index. */
  async line(place = 0): Promise<string> {
    while (this.received.split("\n").length < place + 2) await once(this.socket, "data");
    return this.received.split("\n")[place] ?? "";
  }

  /** Waits until the other side has closed, and returns all text received. */
  async rest(): Promise<string> {
    const { socket } = this;
    if (socket.readableEnded || socket.destroyed) return this.received;
    return new Promise(done => {
      for (const last of ["end", "close"]) socket.once(last, () => done(this.received));
    });
  }
}
