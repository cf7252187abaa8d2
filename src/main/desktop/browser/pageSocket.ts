import type { WebSocket } from "ws";
import { decode } from "./page/codec";

/** Passes each message of a page to `receive`. Errors are only logged. */
export function onMessage<Message>(socket: WebSocket, receive: (message: Message) => void): void {
  socket.binaryType = "arraybuffer";
  socket.on("message", (data, isBinary) => {
    try {
      receive(decode(isBinary ? (data as ArrayBuffer) : data.toString()) as Message);
    } catch (error) {
      console.error(error);
    }
  });
}
